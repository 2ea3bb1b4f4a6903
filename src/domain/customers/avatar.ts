import { installation } from '@/core/installation'

const libraryPicture = /^\/images\/customer-avatars\/avatar-(0[1-9]|1\d|20)\.webp(?=[?#]|$)/

/**
 * Returns the address of a customer's photo. The server stores only a path for built-in pictures: they are loaded from
 * `pictureBase`. A version above 0 becomes part of the address, so that the browser loads a changed photo again.
 */
export function customerAvatarUrl(
  address: string,
  version: unknown = 0,
  pictureBase = installation.pictureBase,
): string {
  const given = address.trim()
  if (!given || /^(data|blob):/i.test(given)) return given
  const url = libraryPicture.test(given) ? pictureBase.replace(/\/+$/, '') + given : given
  if (!Number.isSafeInteger(version) || Number(version) <= 0) return url
  const [, file = '', fragment = ''] = /^([^#]*)(.*)$/s.exec(url) ?? []
  return `${file}${file.includes('?') ? '&' : '?'}avatar_v=${String(version)}${fragment}`
}

/** The letter that is shown if there is no photo. */
export const avatarLetter = (name: string): string =>
  /[\u4e00-\u9fa5\p{Script=Latin}\d]/u.exec(name)?.[0].toUpperCase() ?? '—'

/** Whether the letter has the teal background instead of the green one. The same name always gets the same colour. */
export function isTealAvatar(name: string): boolean {
  const sum = Array.from(name).reduce((total, character) => total + (character.codePointAt(0) ?? 0), 0)
  return sum % 2 === 1
}
