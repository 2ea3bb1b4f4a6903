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

export const isChosen = (value: unknown, option: ResourceFieldOption): boolean =>
  Array.isArray(value) && value.some((element) => valueText(element) === String(option.value))

/** The chosen values after one option was ticked or unticked, in the order of the options. */
export const toggleOption = (
  options: readonly ResourceFieldOption[],
  value: unknown,
  toggled: ResourceFieldOption,
): (string | number)[] =>
  options.filter((option) => isChosen(value, option) !== (option === toggled)).map((option) => option.value)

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
