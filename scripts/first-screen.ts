import type { Plugin, Rollup } from 'vite'

/**
 * Adds two short scripts to the host page (index.html), which run before the app's code has loaded.
 *
 * The first script preloads the code of the page that will be shown. Otherwise the browser would request this code only
 * after it has loaded and run the code of the app itself. The script comes before the style sheets, because it would
 * have to wait for style sheets that come before it.
 *
 * If the app's code can't be loaded, the first script also reloads the host page. The browser may have cached an old
 * host page, whose files the server has deleted. Without the reload, the screen would stay white.
 *
 * The second script sets the dark theme before the browser draws anything, so that the screen doesn't flash white.
 *
 * `pages` lists the pages to preload for users with and without a session. If the address names no page, the first page
 * in the list is preloaded.
 */
export function firstScreen(pages: { signedIn: string[]; signedOut: string[] }): Plugin {
  return {
    name: 'first-screen',
    transformIndexHtml: {
      order: 'post',
      handler: (html, { path, bundle = {} }) => {
        if (path !== '/index.html') return []
        const files = (page: string) => [
          `#/${page.slice('src/'.length, -'.vue'.length)}`,
          filesOf(bundle, page),
        ]
        const lists = JSON.stringify([pages.signedIn, pages.signedOut].map((given) => given.map(files)))
        return html
          .replace(
            /<meta charset[^>]*>/,
            (charset) => `${charset}\n    <script>${askForPage(lists)}</script>`,
          )
          .replace('<body>', () => `<body>\n    <script>${prepare}</script>`)
      },
    },
  }
}

const readRecord = `function read(name) {
    try { return JSON.parse(localStorage.getItem('vizozedar:mobile:' + name)) || {} } catch (error) { return {} }
  }`

const askForPage = (pages: string) => `(function () {
  addEventListener('error', function (event) {
    if (event.target.type === 'module' && performance.getEntriesByType('navigation')[0].type !== 'reload') location.reload()
  }, true)
  ${readRecord}
  var pages = ${pages}[read('session').token ? 0 : 1]
  var address = location.hash.split('?')[0] || pages[0][0]
  pages.forEach(function (page) {
    if (page[0] === address) page[1].forEach(function (file) {
      var link = document.createElement('link')
      link.rel = /css$/.test(file) ? 'preload' : 'modulepreload'
      if (link.rel === 'preload') link.as = 'style'
      link.crossOrigin = ''
      link.href = file
      document.head.appendChild(link)
    })
  })
})()`

const prepare = `(function () {
  ${readRecord}
  var theme = read('preferences').theme
  if (theme === 'dark' || (theme !== 'light' && matchMedia('(prefers-color-scheme: dark)').matches)) document.body.className = 'mobile-dark'
})()`

/** The files that a page needs, with all their imports, except the files that the host page loads anyway. */
function filesOf(bundle: Rollup.OutputBundle, page: string): string[] {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
  const named = (name: string) => chunks.find((chunk) => chunk.fileName === name)
  const collect = (chunk: Rollup.OutputChunk | undefined, found = new Set<string>()): Set<string> => {
    if (!chunk || found.has(chunk.fileName)) return found
    found.add(chunk.fileName)
    for (const file of chunk.viteMetadata?.importedCss ?? []) found.add(file)
    for (const name of chunk.imports) collect(named(name), found)
    return found
  }
  const filesWith = (module: string) =>
    collect(chunks.find((chunk) => chunk.facadeModuleId?.endsWith(module)))
  const entry = filesWith('index.html')
  return [...filesWith(page)].filter((file) => !entry.has(file)).map((file) => `./${file}`)
}
