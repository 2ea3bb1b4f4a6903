import type { Chance } from './chance.ts'

const chineseFamilies = '陈 林 王 许 郑 沈 周 吴 欧阳 何 李 张 刘 黄 蔡 谢 潘 梁 宋 叶 唐 冯 苏 江'.split(' ')
const chineseNames =
  '雅婷 建国 思远 晓雯 明 佳怡 子涵 文博 丽 俊杰 海燕 一诺 梓萱 浩然 婉清 志强 若曦 晨 嘉豪 雪梅 安然 国栋 诗涵 乐'.split(
    ' ',
  )
/** The Chinese names in Latin letters, in the same order. */
const pinyinFamilies =
  'chen lin wang xu zheng shen zhou wu ouyang he li zhang liu huang cai xie pan liang song ye tang feng su jiang'.split(
    ' ',
  )
const pinyinNames =
  'yating jianguo siyuan xiaowen ming jiayi zihan wenbo li junjie haiyan yinuo zixuan haoran wanqing zhiqiang ruoxi chen jiahao xuemei anran guodong shihan le'.split(
    ' ',
  )
const englishNames =
  'Wei Ling|Adrian|Priya|Hui Min|Marcus|Siti|Grace|Jun Hao|Farah|Nicole|Ravi|Mei|Daniel|Aisha|Kenji|Sofia|Benjamin|Li Na|Hafiz|Charlotte|Arjun|Yuki|Sean|Nurul|Isabelle|Thomas|Xin Yi|Omar|Clara|Zhi Hao'.split(
    '|',
  )
const englishFamilies =
  'Chen|Lim|Wang|Koh|Teh|Shen|Chow|Goh|Ouyang|Ho|Tan|Ng|Rahman|Kumar|Sato|Nguyen|Wong|Lee|Pereira|Ismail|Hartono|Walker|Nair|Yeo|Ang|Sharma'.split(
    '|',
  )

export interface PersonName {
  name: string
  /** The name in Latin letters, for e-mail addresses. */
  latin: string
  isChinese: boolean
}

/** People who write through Chinese channels mostly have Chinese names. */
export function drawName(chance: Chance, channel: string): PersonName {
  const isChinese = chance.is(/wechat|xiaohongshu|douyin|juhe/.test(channel) ? 0.94 : 0.12)
  const family = chance.pick(englishFamilies)
  const first = chance.pick(englishNames)
  const chineseFamily = chance.pick(chineseFamilies)
  const chineseFirst = chance.pick(chineseNames)
  if (!isChinese) {
    const latin = `${first}.${family}`.toLowerCase().replace(/\s/g, '')
    return { name: `${first} ${family}`, latin, isChinese }
  }
  const spelled = [
    pinyinNames[chineseNames.indexOf(chineseFirst)],
    pinyinFamilies[chineseFamilies.indexOf(chineseFamily)],
  ]
  return { name: chineseFamily + chineseFirst, latin: spelled.join('.'), isChinese }
}
