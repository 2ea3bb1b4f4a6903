import { installation } from '@/core/installation'

const libraryPicture = /^\/images\/customer-avatars\/avatar-(0[1-9]|1\d|20)\.webp(?=[?#]|$)/

/**
 * The address of a customer's picture. Library pictures are named by their path alone and come from the picture
 * storage; a version above 0 makes the phone fetch a changed picture again.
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

/** What stands in the place of a missing picture. */
export const avatarLetter = (name: string): string =>
  /[\u4e00-\u9fa5a-z\d]/i.exec(name)?.[0].toUpperCase() ?? '—'

/** One of two colours, the same for the same name. */
export function isTealAvatar(name: string): boolean {
  const sum = Array.from(name).reduce((total, character) => total + (character.codePointAt(0) ?? 0), 0)
  return sum % 2 === 1
}
