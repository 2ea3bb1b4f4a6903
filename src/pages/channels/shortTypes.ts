/**
 * The kinds that most businesses use. Each group gets one chip: for the first of its kinds that has channels, or else
 * for the first one that is offered.
 */
const groups = [
  ['juhe_wechat', 'wechatapi', 'ipad_wechat'],
  ['easy_wechat_work', 'juhe_wechat_work'],
  ['web'],
  ['whatsapp'],
  ['jijyun_social_xiaohongshu'],
  ['email'],
]

/** The kinds that get a chip, after "" for all kinds. The chosen one is always included. */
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
