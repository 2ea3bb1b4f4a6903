/** Operations that move files. They stand apart so that the first screen doesn't load what they need. */
import { uploadMultipart } from '@/core/multipart'

/** `file` is the local path of the picked picture. */
export const uploadProfileAvatar = (file: string) => uploadMultipart('/api/user/profile/avatar', file)
