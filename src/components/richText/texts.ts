import { registerTexts } from '@/i18n/translate'

registerTexts({ supportImage: ['查看图片', '查看圖片', 'View image'] })
