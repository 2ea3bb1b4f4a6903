import { textsOf } from '@/i18n/translate'

/** The names by which the bots introduce themselves, by industry. */
export const nicknameText = textsOf('mobile.expertNickname.', {
  general: ['Tavrin', 'Tavrin', 'Tavrin'],
  home: ['沐云', '沐雲', 'Muyun'],
  beauty: ['若兰', '若蘭', 'Ruolan'],
  education: ['思远', '思遠', 'Siyuan'],
  health: ['安宁', '安寧', 'Anning'],
  fitness: ['启航', '啟航', 'Qihang'],
  property: ['家诚', '家誠', 'Jiacheng'],
  travel: ['小帆', '小帆', 'Xiaofan'],
  retail: ['佳佳', '佳佳', 'Jiajia'],
  hospitality: ['明轩', '明軒', 'Mingxuan'],
  automotive: ['志远', '志遠', 'Zhiyuan'],
  hr: ['雨桐', '雨桐', 'Yutong'],
  logistics: ['达飞', '達飛', 'Dafei'],
  software: ['子墨', '子墨', 'Zimo'],
})
export type IndustryKey = Parameters<typeof nicknameText>[0]
