/**
 * Makes a reply readable while its end hasn't arrived yet: open marks are closed, a table is one from its first cell
 * on, and signs that may still become a mark are held back.
 */
export function completeMarkdown(text: string): string {
  const fences = text.match(/^[^\S\n]*```/gm)?.length ?? 0
  // Code stands as it is, but for the beginning of the fence that will end it.
  if (fences % 2) return text.replace(/\n[^\S\n]*`{1,2}$/, '')
  const lines = text.split('\n')
  const last = lines.pop() ?? ''
  return completeTable([...lines, completeLine(last)]).join('\n')
}

/** Signs that mean something only with what follows them: "##", "-", "12.", "|". */
const loneSign = /^\s*(?:#{1,6}|[-+*]|\d{1,3}[.)]?|`{1,2}|\|)\s*$/

const completeLine = (line: string): string =>
  loneSign.test(line) ? '' : closeMark(closeMark(line, '`'), '**')

function closeMark(line: string, mark: string): string {
  const isOpen = line.split(mark).length % 2 === 0
  if (isOpen && line.endsWith(mark)) return line.slice(0, -mark.length)
  // One star is half of the mark that ends or begins here.
  const whole = mark === '**' ? line.replace(/([^*]|^)\*$/, '$1') : line
  return isOpen ? whole + mark : whole
}

/** A header whose line of dashes is still on its way gets one. */
function completeTable(lines: readonly string[]): readonly string[] {
  const dashesBegin = /^[\s|:-]*$/.test(lines.at(-1) ?? '')
  const head = dashesBegin ? lines.slice(0, -1) : lines
  const isHeader = /^\s*\|\s*[^\s|]/.test(head.at(-1) ?? '') && !head.at(-2)?.includes('|')
  return isHeader ? [...head, '|---'] : lines
}
