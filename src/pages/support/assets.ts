const assetId = /(?:data-asset-id=["']|\/asset\?id=)([\da-f-]{36})/gi

const attribute = /([^\s"'<>/=]+)(?:\s*=\s*(?:"[^"]*"|'[^']*'|[^\s"'>]+))?/g

/** Finds the pictures in an HTML text that are stored on the app's server. Returns their ids without duplicates. */
export const findAssets = (html: string): string[] => [
  ...new Set([...html.matchAll(assetId)].map(([, id = '']) => id)),
]

/**
 * Replaces the addresses of the pictures in an HTML text by the `paths` of the downloaded files. Other pictures stay
 * unchanged.
 */
export function showAssets(html: string, paths: ReadonlyMap<string, string>): string {
  return html.replace(/<img[^>]*>/gi, (tag) => {
    const id = findAssets(tag)[0]
    const path = id && paths.get(id)
    if (!path) return tag
    const others = tag.replace(attribute, (whole, name: string) => (/^src$/i.test(name) ? '' : whole))
    return others.replace(/^<img/i, `<img src="${path.replaceAll('"', '&quot;')}"`)
  })
}
