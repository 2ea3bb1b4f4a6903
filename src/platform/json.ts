/** Parses a text as JSON. Returns the text unchanged if it isn't valid JSON. */
export function readJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
