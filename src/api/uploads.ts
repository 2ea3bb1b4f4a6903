/** Operations that move files. They stand apart so that the first screen doesn't load what they need. */
import { uploadMultipart, type UploadSource } from '@/core/multipart'

/** Gives the address of the stored file. Until something names that, nothing has changed. */
export const storeFile = (file: File, timeout?: number) =>
  uploadMultipart('/api/file/upload', file, { timeout, reads: true })

/** `file` is the local path of the picked picture. */
export const uploadProfileAvatar = (file: string) => uploadMultipart('/api/user/profile/avatar', file)

/** `avatarAssetId` names the picture of the library that `file` holds. */
export const updateCustomerAvatar = (customerId: number, file: UploadSource, avatarAssetId = '') =>
  uploadMultipart('/api/customer/avatar', file, {
    method: 'PUT',
    fields: { customerId: String(customerId), ...(avatarAssetId && { avatarAssetId }) },
    timeout: 120_000,
  })
