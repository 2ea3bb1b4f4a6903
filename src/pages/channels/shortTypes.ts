/**
 * The kinds of channels that most businesses use. Each group gets one chip. It shows the first kind in the group that
 * has channels or, if none has any, the first kind that is offered.
 */
const groups = [
  ['juhe_wechat', 'wechatapi', 'ipad_wechat'],
  ['easy_wechat_work', 'juhe_wechat_work'],
  ['web'],
  ['whatsapp'],
  ['jijyun_social_xiaohongshu'],
  ['email'],
]

/** Returns the kinds that get a chip. "" comes first and stands for all kinds. The chosen kind is always included. */
export function shortTypes(
  types: readonly string[],
  counts: Readonly<Record<string, number>>,
  chosen: string,
): string[] {
  const usual = groups.flatMap((group) => {
    const offered = group.filter((type) => types.includes(type))
    return offered.find((type) => counts[type]) ?? offered[0] ?? []
  })
  return [...new Set(['', ...usual, chosen])]
}
