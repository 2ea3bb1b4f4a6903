import type { ResourceField, ResourceFieldOption } from '@/domain/resources/fields'
import { commonText } from '@/i18n/firstTexts'
import { translate } from '@/i18n/translate'

/** Translates the key of a text. Any other label is a name and stays as it is. */
export const labelText = (label: string): string => (label.startsWith('mobile.') ? translate(label) : label)

export const valueText = (value: unknown): string => (value == null ? '' : String(value))

/** Finds the option with this value. Compares as text: the server sends the same value as a number or as a string. */
export const findOption = (
  options: readonly ResourceFieldOption[] = [],
  value: unknown,
): ResourceFieldOption | undefined => options.find((option) => String(option.value) === valueText(value))

/**
 * Returns the values of the chosen options, in the order of the options. `value` is the stored list of chosen values.
 */
export const chosenValues = (
  options: readonly ResourceFieldOption[],
  value: unknown,
): ResourceFieldOption['value'][] => {
  const stored = Array.isArray(value) ? value.map(valueText) : []
  return options.map((option) => option.value).filter((one) => stored.includes(String(one)))
}

/** The text of a read-only value. A password is shown as eight dots, whatever its length. */
export function readonlyText({ kind, options }: ResourceField, value: unknown): string {
  if (kind === 'password') return valueText(value) && '••••••••'
  const values = Array.isArray(value) ? value : [value]
  const texts = values.map((one) => {
    const option = findOption(options, one)
    return option ? labelText(option.label) : valueText(one)
  })
  return texts.join(', ') || (kind === 'select' ? commonText('select') : '')
}
