import type { UnknownRecord } from '@/core/records'
import type { ResourceField } from '@/domain/resources/fields'
import { recordText } from '@/domain/resources/kinds/texts'
import { translate } from '@/i18n/translate'

/**
 * The error messages for the values of a form, by the fields' keys. Contains only fields with an error.
 *
 * `stored` are the values of an existing record. Some are longer than the form allows. They are valid as long as the
 * user doesn't change them. Otherwise the user couldn't save a change of another field.
 */
export const findFormErrors = (
  fields: readonly ResourceField[],
  form: UnknownRecord,
  stored: UnknownRecord = {},
): Record<string, string> =>
  Object.fromEntries(
    fields
      .map((field) => [field.key, findError(field, form[field.key], stored[field.key])])
      .filter(([, error]) => error),
  )

function findError(
  { label, required, readonly, max = Infinity, check }: ResourceField,
  value: unknown,
  stored: unknown,
): string {
  if (readonly) return ''
  const text = String(value ?? '').trim()
  const name = translate(label)
  if (!text) return required ? recordText('resourceRequiredField', { name }) : ''
  if (value === stored) return ''
  if ([...text].length > max) return recordText('resourceTooLong', { name, count: max })
  const problem = check?.(text)
  return problem ? translate(problem) : ''
}
