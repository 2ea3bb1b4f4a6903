import { expect, it } from 'vitest'
import { RequestError } from '@/core/requestError'
import { customerAvatarErrorKey, maxAvatarSize, prepareAvatarUpload } from './avatarUpload'

/** A file with the given name, type and size. */
const pick = (told: Partial<File>) => {
  const file = new File(['abc'], told.name ?? 'photo', { type: told.type ?? '' })
  return Object.defineProperty(file, 'size', { value: told.size ?? 10 })
}
const image = { width: 4096, height: 4096, type: '' }

it.each([
  [{ type: 'image/jpeg' }, { type: 'jpeg' }, 'customer-avatar.jpg image/jpeg'],
  [{ name: 'ME.PNG' }, {}, 'customer-avatar.png image/png'],
  [{ type: 'image/gif', size: maxAvatarSize }, {}, 'customer-avatar.gif image/gif'],
])('sends %j as %j says', (picked, told, sent) => {
  const { name, type } = prepareAvatarUpload(pick(picked), { ...image, ...told })
  expect(`${name} ${type}`).toBe(sent)
})

it.each([
  ['a photo that browsers can not draw', { type: 'image/heic' }, undefined, 'format'],
  ['a drawing', { type: 'image/svg+xml' }, image, 'format'],
  ['a broken photo', { type: 'image/png' }, undefined, 'invalid'],
  ['one byte too many', { type: 'image/png', size: maxAvatarSize + 1 }, image, 'tooLarge'],
  ['a moving picture that fills the memory', { type: 'image/gif' }, { ...image, height: 4097 }, 'invalid'],
  ['an empty file', { type: 'image/png', size: 0 }, image, 'invalid'],
])('refuses %s', (_, picked, drawn, reason) => {
  expect(() => prepareAvatarUpload(pick(picked), drawn)).toThrow(`mobile.customerAvatar.${reason}`)
})

it("words the server's reasons, and leaves rights and lost answers to others", () => {
  const errorCode = 'customer_avatar_too_large'
  const fail = (statusCode: number, data: unknown) =>
    customerAvatarErrorKey(new RequestError('no', { statusCode, data }))
  expect(fail(400, { data: { errorCode } })).toBe('mobile.customerAvatar.tooLarge')
  expect(fail(413, { errorCode })).toBe('mobile.customerAvatar.tooLarge')
  expect(fail(403, { errorCode })).toBeUndefined()
  expect(fail(400, { errorCode: 'constructor' })).toBeUndefined()
})
