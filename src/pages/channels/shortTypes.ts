/** What most businesses use. Of each group one kind gets a chip: the first that has channels, or else the first. */
const groups = [
  ['juhe_wechat', 'wechatapi', 'ipad_wechat'],
  ['easy_wechat_work', 'juhe_wechat_work'],
  ['web'],
  ['whatsapp'],
  ['jijyun_social_xiaohongshu'],
  ['email'],
]

/** The kinds with a chip of their own, after "" for all. The chosen one is always among them. */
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
