/** The longest pause between two keys of the same word, in milliseconds. */
const patience = 1000

/**
 * Finds a row by what the user types on a keyboard: "5" finds "05", and "si" finds "Singapore". Keys that follow each
 * other quickly form one word. If no row begins with this word, the latest key begins a new word.
 */
export function createRowFinder(): (key: string, time: number, texts: readonly string[]) => number {
  let typed = ''
  let lastTime = 0
  return (key, time, texts) => {
    const begun = time - lastTime < patience ? typed : ''
    lastTime = time
    for (const word of [begun + key, key]) {
      const at = texts.findIndex((text) => plain(text).startsWith(plain(word)))
      if (at < 0) continue
      typed = word
      return at
    }
    typed = ''
    return -1
  }
}

/** Removes what people leave out when they type a number: "05" becomes "5", "+65" becomes "65". */
const plain = (text: string) => text.toLowerCase().replace(/^\+?0*(?=\d)/, '')
