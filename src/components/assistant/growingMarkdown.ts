/**
 * Makes a reply readable while it is still arriving: closes open Markdown marks, shows a table as a table from its
 * first cell on, and hides characters that may still become a mark.
 */
export function completeMarkdown(text: string): string {
  const fences = text.match(/^[^\S\n]*```/gm)?.length ?? 0
  // Inside a code block, only hide the first characters of its closing fence.
  if (fences % 2) return text.replace(/\n[^\S\n]*`{1,2}$/, '')
  const lines = text.split('\n')
  const last = lines.pop() ?? ''
  return completeTable([...lines, completeLine(last)]).join('\n')
}

/** Characters that have a meaning only together with the text after them: "##", "-", "12.", "|". */
const loneSign = /^\s*(?:#{1,6}|[-+*]|\d{1,3}[.)]?|`{1,2}|\|)\s*$/

const completeLine = (line: string): string =>
  loneSign.test(line) ? '' : closeMark(closeMark(line, '`'), '**')

function closeMark(line: string, mark: string): string {
  const isOpen = line.split(mark).length % 2 === 0
  if (isOpen && line.endsWith(mark)) return line.slice(0, -mark.length)
  // A single star at the end may be the first half of a "**". Hide it until more text arrives.
  const whole = mark === '**' ? line.replace(/([^*]|^)\*$/, '$1') : line
  return isOpen ? whole + mark : whole
}

/** Adds the line of dashes below a table header if it hasn't arrived yet. */
function completeTable(lines: readonly string[]): readonly string[] {
  const dashesBegin = /^[\s|:-]*$/.test(lines.at(-1) ?? '')
  const head = dashesBegin ? lines.slice(0, -1) : lines
  const isHeader = /^\s*\|\s*[^\s|]/.test(head.at(-1) ?? '') && !head.at(-2)?.includes('|')
  return isHeader ? [...head, '|---'] : lines
}
