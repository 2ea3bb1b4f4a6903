/** A part of a message template's text that has the same style throughout. */
interface FormattedSegment {
  /** The text, or the name of a variable. */
  text: string
  isVariable?: boolean
  /** Variables only: the variable as written, like "$(name)". */
  source?: string
  bold?: boolean
  italic?: boolean
  strike?: boolean
}

type Emphasis = Pick<FormattedSegment, 'bold' | 'italic' | 'strike'>

const emphasisOf: Readonly<Record<string, Emphasis>> = {
  '*': { bold: true },
  _: { italic: true },
  '~': { strike: true },
}

const spans = /\*[^*\n]+\*|_[^_\n]+_|~[^~\n]+~/g

/** Splits a template's text at its variables and at the markers of "*bold*", "_italic_" and "~struck~". */
export function parseFormattedText(text = ''): FormattedSegment[] {
  // The name of a variable may contain markers. So search for markers in a copy that has dashes instead of the
  // variables.
  const masked = cutAtVariables(text, {})
    .map((segment) => (segment.source ? '-'.repeat(segment.source.length) : segment.text))
    .join('')
  return text ? readSpans(text, masked, {}) : [{ text }]
}

function readSpans(text: string, masked: string, emphasis: Emphasis): FormattedSegment[] {
  const parts: FormattedSegment[][] = []
  let from = 0
  for (const { 0: span, index } of masked.matchAll(spans)) {
    const end = index + span.length
    const inner = { ...emphasis, ...emphasisOf[span.charAt(0)] }
    parts.push(
      cutAtVariables(text.slice(from, index), emphasis),
      readSpans(text.slice(index + 1, end - 1), masked.slice(index + 1, end - 1), inner),
    )
    from = end
  }
  return [...parts, cutAtVariables(text.slice(from), emphasis)].flat()
}

function cutAtVariables(text: string, emphasis: Emphasis): FormattedSegment[] {
  const segments: FormattedSegment[] = []
  let from = 0
  // Each variable ends with ")", so search only up to the last one. Otherwise a long text like "$($($(" would take very
  // long.
  const searched = text.slice(0, text.lastIndexOf(')') + 1)
  for (const { 0: source, 1: name = '', index } of searched.matchAll(/\$\(([^)]*)\)/g)) {
    if (index > from) segments.push({ text: text.slice(from, index), ...emphasis })
    segments.push({ text: name, isVariable: true, source, ...emphasis })
    from = index + source.length
  }
  if (from < text.length) segments.push({ text: text.slice(from), ...emphasis })
  return segments
}
