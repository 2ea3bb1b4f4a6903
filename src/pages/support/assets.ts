const assetId = /(?:data-asset-id=["']|\/asset\?id=)([\da-f-]{36})/gi

const attribute = /([^\s"'<>/=]+)(?:\s*=\s*(?:"[^"]*"|'[^']*'|[^\s"'>]+))?/g

/** The ids of the pictures in a text that the app's own server stores, without duplicates. */
export const findAssets = (html: string): string[] => [
  ...new Set([...html.matchAll(assetId)].map(([, id = '']) => id)),
]

/** Shows the downloaded files in the pictures of a text. Pictures without a file stay as they are. */
export function showAssets(html: string, paths: ReadonlyMap<string, string>): string {
  return html.replace(/<img[^>]*>/gi, (tag) => {
    const id = findAssets(tag)[0]
    const path = id && paths.get(id)
    if (!path) return tag
    const others = tag.replace(attribute, (whole, name: string) => (/^src$/i.test(name) ? '' : whole))
    return others.replace(/^<img/i, `<img src="${path.replaceAll('"', '&quot;')}"`)
  })
}
