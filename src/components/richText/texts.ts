import { textsOf } from '@/i18n/translate'

export const readerText = textsOf('mobile.', { supportImage: ['查看图片', '查看圖片', 'View image'] })
