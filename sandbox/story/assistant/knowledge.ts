/**
 * What the assistant knows about Kestwyn Living. To test a special case, begin a question with these words:
 *
 *   fail with rate_limited     The reply ends with an error that has this code. Other codes work, too.
 *   refuse with rate_limited   The server refuses the question with this code and its HTTP status.
 *   break off                  The reply ends in the middle.
 *   lose the line              The connection breaks in the middle.
 *   say nothing                The reply contains no events.
 *   talk nonsense              The reply contains an invalid event.
 *   finish without a word      The reply is complete but empty.
 *   hesitate                   No text arrives. The user has to stop the reply.
 *   answer at length           The reply has 5,000 characters, which arrive in 200 pieces.
 *   ask and forget             The reply asks for an approval, which fails when the user gives it.
 */
import type { Texts } from '../../router.ts'
import type { World } from '../../worlds.ts'
import type { Account } from '../accounts.ts'
import { changeConversation, isPending, lastMessage, listConversations } from '../conversations.ts'
import { lastWeek } from '../statistics/week.ts'
import { changeTagging, createCatalog, taggingOf } from '../tags.ts'

/** A change that needs the user's approval. Afterwards the assistant says `done` or, if the user refused, `left`. */
export interface Change {
  summary: Texts
  target: Texts
  arguments: object
  carryOut: (world: World) => void
  done: Texts
  left: Texts
}

export interface Knowledge {
  asked: RegExp
  /** Whether the assistant calls a search tool before it answers. */
  lookedUp?: boolean
  /** A function if the answer depends on the current data and on what the user may see. */
  answer: Texts | ((world: World, account: Account) => Texts)
  change?: Change
}

const hana = 801
const unassigned = [805, 806, 807]

const left: Texts = ['好的，没有做任何更改。', '好的，沒有做任何更改。', 'All right, nothing was changed.']

export const tagging: Knowledge & { answer: Texts; change: Change } = {
  asked: /\btag\b|标签|標籤/i,
  answer: [
    '可以，我来为 **Hana Sato** 添加标签。请先核对内容。',
    '可以，我來為 **Hana Sato** 新增標籤。請先核對內容。',
    'I can tag **Hana Sato** now. Please check the details first.',
  ],
  change: {
    summary: ['为客户添加标签“VIP”', '為客戶新增標籤「VIP」', 'Add the tag “VIP” to a customer'],
    target: ['Hana Sato', 'Hana Sato', 'Hana Sato'],
    arguments: { customerId: hana, tags: ['VIP'] },
    carryOut(world) {
      const { id } = world.data(createCatalog).tags.find(({ tagName }) => tagName === 'VIP') ?? {}
      const { tagIds } = taggingOf(world, hana)
      if (id && !tagIds.includes(id)) changeTagging(world, hana, [...tagIds, id])
    },
    done: [
      '已完成，**Hana Sato** 现在带有标签“VIP”。',
      '已完成，**Hana Sato** 現在帶有標籤「VIP」。',
      'Done. **Hana Sato** now has the tag “VIP”.',
    ],
    left,
  },
}

const restricted: Texts = [
  '你的账号无法查看企业报表，请联系管理员。',
  '你的帳號無法查看企業報表，請聯絡管理員。',
  'Your account may not see the reports of the workspace. Please ask your admin.',
]

function describeWeek(_: World, { permissionMode, dataScope }: Account): Texts {
  if (permissionMode === 'enforced' && dataScope !== 'platform') return restricted
  const week = lastWeek()
  return [
    `最近 7 天共有 **${week.chats} 个会话**，比上一周期增加 ${week.growth}，多数由 AI 独立完成。

| 接待方 | 会话数 | 占比 |
| --- | --- | --- |
| AI | ${week.byBot} | ${week.botShare} |
| 人工 | ${week.byPeople} | ${week.peopleShare} |

值得留意：

- **${week.unanswered} 个会话** 仍未回复
- ${week.handedOver} 的会话转给了人工
- 首次回复平均用时 ${week.firstReply} 秒`,
    `最近 7 天共有 **${week.chats} 個會話**，比上一週期增加 ${week.growth}，多數由 AI 獨立完成。

| 接待方 | 會話數 | 佔比 |
| --- | --- | --- |
| AI | ${week.byBot} | ${week.botShare} |
| 人工 | ${week.byPeople} | ${week.peopleShare} |

值得留意：

- **${week.unanswered} 個會話** 仍未回覆
- ${week.handedOver} 的會話轉給了人工
- 首次回覆平均用時 ${week.firstReply} 秒`,
    `There were **${week.chats} chats** in the last 7 days, ${week.growth} more than in the week before. AI handled most of them alone.

| Answered by | Chats | Share |
| --- | --- | --- |
| AI | ${week.byBot} | ${week.botShare} |
| Agents | ${week.byPeople} | ${week.peopleShare} |

Worth a look:

- **${week.unanswered} chats** are still unanswered
- ${week.handedOver} of the chats were handed to a person
- The first reply took ${week.firstReply} seconds on average`,
  ]
}

/** "6 min", "2 h", "3 d" */
function describeWait(since: number): Texts {
  const minutes = Math.max(1, Math.round((Date.now() - since) / 60_000))
  if (minutes < 60) return [`${minutes} 分钟`, `${minutes} 分鐘`, `${minutes} min`]
  const hours = Math.round(minutes / 60)
  if (hours < 48) return [`${hours} 小时`, `${hours} 小時`, `${hours} h`]
  const days = Math.round(hours / 24)
  return [`${days} 天`, `${days} 天`, `${days} d`]
}

/** Lists the chats that the inbox shows as waiting for a reply. */
function describeWaiting(world: World, account: Account): Texts {
  const waiting = listConversations(world, account)
    .filter((conversation) => isPending(world, conversation))
    .map((conversation) => ({ conversation, last: lastMessage(world, conversation)! }))
    .sort((one, other) => other.last.at - one.last.at)
  if (!waiting.length)
    return ['所有客户都已得到回复。', '所有客戶都已得到回覆。', 'Every customer has an answer.']
  // Days begin at midnight where the business is (UTC+8), not where the server is.
  const dayOf = (at: number) => Math.floor((at + 8 * hour) / (24 * hour))
  const today = waiting.filter(({ last }) => dayOf(last.at) === dayOf(Date.now())).length
  const first = waiting.slice(0, 5)
  const inTable = (language: 0 | 1 | 2) =>
    first
      .map(({ conversation: { customer }, last }) => {
        const words = last.type === 'text' ? last.content.replace(/[\s|]+/g, ' ').slice(0, 60) : '…'
        return `| **${customer.name}** ${describeWait(last.at)[language]} | ${words} |`
      })
      .join('\n')
  const total = waiting.length
  return [
    `今天有 **${today} 个会话** 还没有回复，加上更早的共 ${total} 个。最近在等的是：

| 客户 | 最后一句 |
| --- | --- |
${inTable(0)}

在**会话**中筛选“待回复”可以看到全部。`,
    `今天有 **${today} 個會話** 還沒有回覆，加上更早的共 ${total} 個。最近在等的是：

| 客戶 | 最後一句 |
| --- | --- |
${inTable(1)}

在**會話**中篩選「待回覆」可以看到全部。`,
    `**${today} of today’s chats** went unanswered so far, ${total} with the earlier ones. Waiting most recently:

| Customer | Last words |
| --- | --- |
${inTable(2)}

Filter the **inbox** by waiting chats to see them all.`,
  ]
}

const hour = 3_600_000

export const knowledge: readonly Knowledge[] = [
  tagging,
  {
    asked: /\b(assign|give|hand)\b|分配|转给|轉給|交给|交給/i,
    answer: [
      '现在就可以分配。请先核对内容。',
      '現在就可以分配。請先核對內容。',
      'I can assign them now. Please check the details first.',
    ],
    change: {
      summary: ['将 3 个会话分配给 Mia Chen', '將 3 個會話分配給 Mia Chen', 'Assign 3 chats to Mia Chen'],
      target: [
        'Wei Ling Tan、周文博、何雪梅',
        'Wei Ling Tan、周文博、何雪梅',
        'Wei Ling Tan, 周文博, 何雪梅',
      ],
      arguments: { conversationIds: unassigned, managerId: 4021 },
      carryOut(world) {
        for (const id of unassigned) changeConversation(world, id, { memberId: 4021, teamId: undefined })
      },
      done: [
        '已完成，三个会话现在由 Mia Chen 接待。',
        '已完成，三個會話現在由 Mia Chen 接待。',
        'Done. Mia Chen now has all three chats.',
      ],
      left,
    },
  },
  { asked: /report|figures|data|服务数据|服務資料|报表|報表/i, lookedUp: true, answer: describeWeek },
  {
    asked: /unanswered|unreplied|attention|waiting|customer|回复|回覆|优先|優先|客户|客戶/i,
    lookedUp: true,
    answer: describeWaiting,
  },
  {
    asked: /connect|channel|连接|連接|渠道/i,
    answer: [
      `## 连接新渠道

1. 打开 **更多**，再点 **渠道**
2. 点右下角的加号，选择渠道类型
3. 按提示授权，然后指定机器人和接待人员

| 渠道 | 需要准备 |
| --- | --- |
| WhatsApp | 一个未注册过的手机号 |
| Instagram | 专业账号 |
| 微信客服 | 企业管理员的微信 |
| 网站 | 把一行代码贴到网页里 |`,
      `## 連接新渠道

1. 開啟 **更多**，再點 **渠道**
2. 點右下角的加號，選擇渠道類型
3. 按提示授權，然後指定機器人和接待人員

| 渠道 | 需要準備 |
| --- | --- |
| WhatsApp | 一個未註冊過的手機號碼 |
| Instagram | 專業帳號 |
| 微信客服 | 企業管理員的微信 |
| 網站 | 把一行程式碼貼到網頁裡 |`,
      `## Connecting a channel

1. Open **More** and tap **Channels**
2. Tap the plus sign at the lower right and choose the kind of channel
3. Follow the authorisation, then name a bot and the people who take over

| Channel | What you need |
| --- | --- |
| WhatsApp | A phone number that is not registered yet |
| Instagram | A professional account |
| WeChat | The WeChat of the company's admin |
| Website | A line of code on your page |`,
    ],
  },
]

export const answerOf = ({ answer }: Knowledge, world: World, account: Account): Texts =>
  typeof answer === 'function' ? answer(world, account) : answer

export const smallTalk: Texts = [
  '我可以查看凯思文家居的服务数据、找出需要联系的客户，也可以介绍平台操作。试试问“看看当前服务数据”。',
  '我可以查看凱思文家居的服務資料、找出需要聯絡的客戶，也可以介紹平台操作。試試問「看看目前服務資料」。',
  'I can look up the service reports of Kestwyn Living, find customers who need attention, and explain the platform. Try “Show service reports”.',
]

/** A very long reply, to test whether the app stays fast on slow phones. */
export const lecture = (world: World, account: Account) =>
  [0, 1, 2].map((language) => {
    const chapters = knowledge
      .filter(({ change }) => !change)
      .map((subject) => answerOf(subject, world, account)[language])
    return Array.from({ length: 30 }, (_, index) => chapters[index % chapters.length])
      .join('\n\n')
      .slice(0, 5000)
  }) as unknown as Texts
