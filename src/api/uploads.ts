/** Photos of people. They stand apart so that the first screen doesn't load what uploads need. */
import { uploadMultipart } from '@/core/upload'

export const uploadProfileAvatar = (photo: File) =>
  uploadMultipart('/api/user/profile/avatar', photo, { timeout: 120_000 })

/** `avatarAssetId` names the picture of the library that `photo` holds. */
export const updateCustomerAvatar = (customerId: number, photo: File, avatarAssetId = '') =>
  uploadMultipart('/api/customer/avatar', photo, {
    method: 'PUT',
    fields: { customerId: String(customerId), ...(avatarAssetId && { avatarAssetId }) },
    timeout: 120_000,
  })
