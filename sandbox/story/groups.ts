import { Chance } from './chance.ts'
import { type Channel, channelNamed } from './channels.ts'
import { firstMembers } from './members.ts'
import { scenarios } from './scenarios.ts'

/** A group chat that an account of the business takes part in. */
export interface CustomerGroup {
  groupChatId: string
  groupName: string
  groupRemark: string
  remark: string
  channel: Channel
  memberCount: number
  status: 'active' | 'invalid' | 'dissolved'
  sourceType: string
  /** Missing if the group has no conversation in the inbox yet. */
  conversationId?: number
  ownerName: string
  /** A timestamp in milliseconds. */
  createdAt: number
}

const names =
  '云杉设计 × 凯思文|新居软装交流群|静安老客户|Osterby fit-out|Tiong Bahru neighbours|酒店项目对接|民宿房东群|Halden & Rowe projects|周末量尺预约|窗帘清洗服务群|Design Week follow-up|装修小白互助|Pasir Clinics, phase 2|苏州样板间|杭州别墅项目|Blinds for balconies|徐汇展厅预约|Wallpaper workshop|企业采购群|售后安装协调|Condo management SG|春季新品抢先看|智能家居爱好者'.split(
    '|',
  )

const day = 86_400_000

export function createGroups(): CustomerGroup[] {
  const withChat = scenarios
    .filter(({ detail }) => detail?.conversationType === 'group')
    .map(({ id, name, channel, detail }, index): CustomerGroup => ({
      groupChatId: `chat-${id}`,
      groupName: name,
      groupRemark: '',
      remark: index ? '' : 'Asks about opening hours, mostly.',
      channel: channelNamed(channel)!,
      memberCount: 38 + index * 41,
      status: detail?.groupDisbanded ? 'dissolved' : 'active',
      sourceType: 'conversation',
      conversationId: id,
      ownerName: index === 1 ? '' : 'Mia Chen',
      createdAt: Date.now() - (index + 2) * day,
    }))
  const others = names.map((groupName, index): CustomerGroup => {
    const chance = new Chance(index + 41)
    const isWork = chance.is(0.3)
    return {
      groupChatId: `synced-${index + 1}`,
      groupName,
      groupRemark: '',
      remark: '',
      channel: channelNamed(isWork ? 914 : 902)!,
      memberCount: chance.whole(3, 200),
      status: index % 9 === 4 ? 'invalid' : 'active',
      sourceType: isWork ? 'wecom_sync' : 'wechat_sync',
      ownerName: chance.is(0.7) ? chance.pick(firstMembers).name : '',
      createdAt: Date.now() - chance.whole(5, 200) * day,
    }
  })
  return [...withChat, ...others]
}
