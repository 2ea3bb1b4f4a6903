/**
 * Whether one of the texts contains what the user has typed into a search box. Ignores spaces around the typed text,
 * since phone keyboards add one after each suggested word. An empty search matches everything.
 */
export function matchesSearch(typed: string, ...texts: (string | undefined)[]): boolean {
  const wanted = typed.trim().toLocaleLowerCase()
  return !wanted || texts.some((text) => text?.toLocaleLowerCase().includes(wanted))
}
