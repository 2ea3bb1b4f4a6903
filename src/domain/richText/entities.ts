const characters: Readonly<Record<string, string>> = {
  amp: '&',
  lt: '<',
  gt: '>',
  quot: '"',
  apos: "'",
  nbsp: ' ',
}

const entities = /&(?:#(\d+)|#x([\da-f]+)|(amp|lt|gt|quot|apos|nbsp));/gi

/** Replaces numeric entities and the six most common named ones. Others stay as they are. */
export function decodeHtmlEntities(text: string): string {
  return text.replace(entities, (_entity, decimal?: string, hexadecimal?: string, name?: string) => {
    if (name) return characters[name.toLowerCase()] ?? ''
    const code = hexadecimal ? Number.parseInt(hexadecimal, 16) : Number(decimal)
    return code >= 1 && code <= 0x10ffff ? String.fromCodePoint(code) : ''
  })
}
