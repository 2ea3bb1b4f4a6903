/** The colour in the form "#2F6BF5"; undefined if `value` isn't a hex colour with six digits. */
export function normalizeHexColor(value: unknown): string | undefined {
  const [, digits] = (typeof value === 'string' && /^#?([\da-f]{6})$/i.exec(value.trim())) || []
  return digits && `#${digits.toUpperCase()}`
}

export const colorPresets = [
  '#2F6BF5',
  '#6F40FF',
  '#0891B2',
  '#16A34A',
  '#F59E0B',
  '#EF4444',
  '#EC4899',
  '#64748B',
  '#111827',
  '#FFFFFF',
] as const

/** Red, green and blue, from 0 to 255. */
export const readChannels = (color: string): number[] =>
  [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16))

export const joinChannels = (channels: readonly number[]): string =>
  `#${channels.map((value) => value.toString(16).padStart(2, '0')).join('')}`.toUpperCase()
