import type { ResourceField, ResourceFieldOption } from '@/domain/resources/fields'
import { translate } from '@/i18n/translate'

/** Keys of the app are translated; any other label is a name and stands as it is. */
export const labelText = (label: string): string => (label.startsWith('mobile.') ? translate(label) : label)

export const valueText = (value: unknown): string => (value == null ? '' : String(value))

/** Servers give the same choice now as a number, now as a text. */
export const findOption = (
  options: readonly ResourceFieldOption[] = [],
  value: unknown,
): ResourceFieldOption | undefined => options.find((option) => String(option.value) === valueText(value))

/** Which of the options a stored list names, in their order. */
export const chosenValues = (
  options: readonly ResourceFieldOption[],
  value: unknown,
): ResourceFieldOption['value'][] => {
  const stored = Array.isArray(value) ? value.map(valueText) : []
  return options.map((option) => option.value).filter((one) => stored.includes(String(one)))
}

/** A value that can't be changed here, as text. Of a password only that there is one. */
export function readonlyText({ kind, options }: ResourceField, value: unknown): string {
  if (kind === 'password') return valueText(value) && '••••••••'
  const values = Array.isArray(value) ? value : [value]
  const texts = values.map((one) => {
    const option = findOption(options, one)
    return option ? labelText(option.label) : valueText(one)
  })
  return texts.join(', ') || (kind === 'select' ? translate('mobile.select') : '')
}
