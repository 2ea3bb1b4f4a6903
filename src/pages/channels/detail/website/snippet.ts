import { installation } from '@/core/installation'

/** The code and the links that show the chat window on a website. */
interface WidgetInstallForms {
  /** Whether the code works as it is. Otherwise it contains placeholders. */
  ready: boolean
  script: string
  /** A complete HTML page with the script. */
  html: string
  /** The address that shows the chat window as a separate page. */
  url: string
  /** Code examples that tell the server who the visitor is: when the chat starts, after a sign-in, and in the link. */
  userIdentifierRun: string
  userIdentifierSet: string
  userIdentifierUrl: string
}

export interface InstallTarget {
  /** The address of the server that provides the widget. */
  origin: string
  /** The channel's public id. */
  hash: string
  name: string
  device: 'website' | 'mobile'
  pageTitle: string
}

const placeholderOrigin = 'YOUR_WIDGET_ORIGIN'
const placeholderId = 'YOUR_CHANNEL_HASH_ID'

/**
 * Returns the origin of an address, such as "https://example.com". Empty if the address doesn't use https, or contains
 * more than the origin.
 */
export function widgetOrigin(address: string): string {
  try {
    const { protocol, username, password, pathname, search, hash, origin } = new URL(address)
    const isOrigin = protocol === 'https:' && pathname === '/' && !(username + password + search + hash)
    return isOrigin ? origin : ''
  } catch {
    return ''
  }
}

/** A string literal for use in a script: it can't close the script element or break the line. */
const jsonForScript = (value: string): string =>
  JSON.stringify(value).replace(
    /[<>&\u2028\u2029]/g,
    (letter) => `\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`,
  )

const entities: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
}
const escapeHtml = (text: string): string => text.replace(/[&<>"']/g, (letter) => entities[letter]!)

/** Qorvik's own website and one tenant use special versions of the widget. */
function scriptFile(name: string): string {
  if (name === '官网chatflow') return 'qorvik-web-sdk.js'
  const { word, file } = installation.tenantWidget
  return word && file && name.includes(word) ? file : 'sdk.js'
}

export function buildInstallSnippet(target: InstallTarget): WidgetInstallForms {
  const origin = widgetOrigin(target.origin)
  const id = target.hash.trim()
  // If the name was cut in the middle of an emoji, `encodeURIComponent` would fail.
  const name = wellFormed(target.name)
  const pageTitle = wellFormed(target.pageTitle.trim())
  const isDesktop = target.device === 'website'
  const base = origin || placeholderOrigin
  const channelId = id || placeholderId

  const script = `<script>
(function () {
var script = document.createElement('script');
var baseURL = ${jsonForScript(base)};
var channelId = ${jsonForScript(channelId)};
var channelName = ${jsonForScript(name)};
script.src = baseURL + '/bubble-sdk/${scriptFile(name)}';
script.async = true;
script.onload = function () {
  var stateMachine = document.createElement('script');
  stateMachine.src = baseURL + '/bubble-sdk/chat-state-machine.js';
  stateMachine.async = true;
  stateMachine.onload = function () {
    if (window.BubbleChatSDK) window.BubbleChatSDK.run({
      baseURL: baseURL,
      exaChatChannelId: channelId,
      channelName: channelName,
      position: 'right',
      showBubble: ${isDesktop},
      showControls: ${isDesktop}
    });
  };
  document.head.appendChild(stateMachine);
};
document.head.appendChild(script);
})();
</script>`

  const query = [
    ['channelid', channelId],
    ['channelname', name],
    ...(pageTitle ? [['title', pageTitle]] : []),
    ...(isDesktop
      ? []
      : [
          ['showbubble', 'false'],
          ['showcontrols', 'false'],
        ]),
  ].map(([field, value = '']) => `${field}=${encodeURIComponent(value)}`)
  const url = `${base}/mini-app/index.html?${query.join('&')}`

  return {
    ready: origin !== '' && id !== '' && id !== placeholderId,
    script,
    html: `<!DOCTYPE html>
<html>
<head>
<meta charset="UTF-8">
<meta name="viewport" content="width=device-width,initial-scale=1.0">
<title>${escapeHtml(pageTitle || 'AI Chat')}</title>
</head>
<body>
${script}
</body>
</html>`,
    url,
    userIdentifierRun: `window.BubbleChatSDK.run({
  userIdentifier: currentUser.nickname
});`,
    userIdentifierSet: 'window.BubbleChatSDK.setUserIdentifier(currentUser.nickname);',
    userIdentifierUrl: `const chatUrl = new URL(${jsonForScript(url)});
chatUrl.searchParams.set('userIdentifier', currentUser.nickname);
window.location.href = chatUrl.toString();`,
  }
}

/** Replaces the remaining half of a cut emoji. Does the same as `toWellFormed`, which older phones don't have. */
const wellFormed = (text: string): string => text.replace(/\p{Surrogate}/gu, '\ufffd')
