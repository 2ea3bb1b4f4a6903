import { type TextTable, textsOf } from '@/i18n/translate'
import { readLocalFile } from '@/platform/files'
import { maxAvatarSize } from './avatarUpload'

const names = {
  'avatar-01': ['蓝色耳机', '藍色耳機', 'Blue headphones'],
  'avatar-02': ['雪山男孩', '雪山男孩', 'Snowy mountain boy'],
  'avatar-03': ['落日帆船', '落日帆船', 'Sunset sail'],
  'avatar-04': ['山间湖泊', '山間湖泊', 'Mountain lake'],
  'avatar-05': ['暖色人像', '暖色人像', 'Warm portrait'],
  'avatar-06': ['紫色人像', '紫色人像', 'Purple portrait'],
  'avatar-07': ['橘猫', '橘貓', 'Orange cat'],
  'avatar-08': ['柴犬', '柴犬', 'Shiba Inu'],
  'avatar-09': ['白兔', '白兔', 'White rabbit'],
  'avatar-10': ['幻彩金属', '幻彩金屬', 'Iridescent metal'],
  'avatar-11': ['波普笑脸', '普普笑臉', 'Pop smile'],
  'avatar-12': ['海边情侣', '海邊情侶', 'Beach couple'],
  'avatar-13': ['雨中情侣', '雨中情侶', 'Rainy couple'],
  'avatar-14': ['像素幽灵', '像素幽靈', 'Pixel ghost'],
  'avatar-15': ['果冻精灵', '果凍精靈', 'Jelly sprite'],
  'avatar-16': ['水墨山景', '水墨山景', 'Ink mountains'],
  'avatar-17': ['向日葵', '向日葵', 'Sunflower'],
  'avatar-18': ['赛博女孩', '賽博女孩', 'Cyber girl'],
  'avatar-19': ['卷发笑容', '捲髮笑容', 'Curly smile'],
  'avatar-20': ['月球宇航员', '月球太空人', 'Moon astronaut'],
} satisfies TextTable

/** The pictures that come with the app, for customers without a photo of their own. */
export const avatarLibrary = Object.entries(names).map(([id, name]) => ({
  id,
  name,
  picture: `${import.meta.env.BASE_URL}images/customer-avatars/${id}.webp`,
}))

export const avatarPickerText = textsOf('mobile.customerAvatar.picker.', {
  title: ['更换头像', '更換頭像', 'Change avatar'],
  library: ['从头像库选择', '從頭像庫選擇', 'Choose from library'],
  count: ['{count} 个头像', '{count} 個頭像', '{count} avatars'],
  upload: ['上传头像', '上傳頭像', 'Upload avatar'],
  formats: [
    'PNG、JPG、WebP、GIF，不超过 5 MB',
    'PNG、JPG、WebP、GIF，不超過 5 MB',
    'PNG, JPG, WebP, GIF, up to 5 MB',
  ],
  apply: ['使用所选头像', '使用所選頭像', 'Use selected avatar'],
  missing_assets: [
    '部分头像暂时无法显示，你可以上传头像。',
    '部分頭像暫時無法顯示，你可以上傳頭像。',
    'Some library images are not available yet. You can upload an avatar.',
  ],
  unavailable: ['图片无法显示', '圖片無法顯示', 'Image unavailable'],
  load_failed: [
    '头像加载失败，请重新选择。',
    '頭像載入失敗，請重新選擇。',
    'Could not load this avatar. Please choose again.',
  ],
})

/** Loads a built-in picture as a file, so that it can be uploaded like a photo from the phone. */
export async function fetchLibraryAvatar(id: string): Promise<File> {
  const entry = avatarLibrary.find((one) => one.id === id)
  if (!entry) throw new Error('mobile.customerAvatar.invalid')
  const file = await readLocalFile(entry.picture).catch(() => undefined)
  if (!file?.size || file.size > maxAvatarSize) throw new Error('mobile.customerAvatar.picker.load_failed')
  return new File([file], `${id}.webp`, { type: 'image/webp' })
}
