/**
 * Uploads photos of users and customers. These requests have their own file, so that the first screen doesn't load the
 * upload code.
 */
import { uploadMultipart } from '@/core/upload'

/** Stores the photo and returns its address. The profile changes only when that address is saved. */
export const uploadProfileAvatar = (photo: File) =>
  uploadMultipart('/api/user/profile/avatar', photo, { timeout: 120_000, reads: true })

/** If `photo` is one of the built-in pictures, `avatarAssetId` is the id of that picture. */
export const updateCustomerAvatar = (customerId: number, photo: File, avatarAssetId = '') =>
  uploadMultipart('/api/customer/avatar', photo, {
    method: 'PUT',
    fields: { customerId: String(customerId), ...(avatarAssetId && { avatarAssetId }) },
    timeout: 120_000,
  })
