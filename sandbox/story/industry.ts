import { inLanguage, type SandboxLocale, type Texts } from '../router.ts'

/** A template for a bot that knows an industry. The app calls it an expert. A business can make its own bot from it. */
interface Expert {
  key: string
  name: Texts
  /** The subjects that the expert knows, separated by commas. */
  topics: Texts
  more?: {
    isEvaluated?: true
    /** Why a business can't use this expert. Users can still look at it. */
    disabled_reason?: Texts
    cannotCopy?: true
    withoutKnowledge?: true
  }
}

const experts: readonly Expert[] = [
  {
    key: 'general-expert',
    name: ['通用客服专家', '通用客服專家', 'Customer service expert'],
    topics: ['咨询,投诉,回访', '諮詢,投訴,回訪', 'Questions,Complaints,Follow-up'],
  },
  {
    key: 'industry_home',
    name: ['家居家装专家', '家居家裝專家', 'Home decoration expert'],
    topics: ['选材,量尺,安装', '選材,量尺,安裝', 'Materials,Measuring,Fitting'],
  },
  {
    key: 'beauty',
    name: ['美容美业专家', '美容美業專家', 'Beauty expert'],
    topics: ['预约,护理,会员', '預約,護理,會員', 'Bookings,Treatments,Membership'],
  },
  {
    key: 'education-expert',
    name: ['教育培训专家', '教育培訓專家', 'Education expert'],
    topics: ['课程,试听,报名', '課程,試聽,報名', 'Courses,Trial lessons,Enrolment'],
  },
  {
    key: 'healthcare',
    name: ['医疗健康专家', '醫療健康專家', 'Healthcare expert'],
    topics: ['挂号,体检,随访', '掛號,體檢,隨訪', 'Appointments,Check-ups,Aftercare'],
  },
  {
    key: 'fitness',
    name: ['健身运动专家', '健身運動專家', 'Fitness expert'],
    topics: ['课表,私教,会籍', '課表,私教,會籍', 'Timetable,Coaching,Membership'],
  },
  {
    key: 'property-management',
    name: ['物业服务专家', '物業服務專家', 'Property expert'],
    topics: ['报修,缴费,访客', '報修,繳費,訪客', 'Repairs,Payments,Visitors'],
  },
  {
    key: 'tourism',
    name: ['旅游服务专家', '旅遊服務專家', 'Travel expert'],
    topics: ['行程,签证,退改', '行程,簽證,退改', 'Itineraries,Visas,Changes'],
  },
  {
    key: 'retail',
    name: ['电商零售专家', '電商零售專家', 'Retail expert'],
    topics: ['选购,物流,退换', '選購,物流,退換', 'Advice,Delivery,Returns'],
  },
  {
    key: 'hospitality',
    name: ['餐饮住宿专家', '餐飲住宿專家', 'Hospitality expert'],
    topics: ['订座,菜单,客房', '訂位,菜單,客房', 'Tables,Menus,Rooms'],
  },
  {
    key: 'automotive',
    name: ['汽车服务专家', '汽車服務專家', 'Automotive expert'],
    topics: ['保养,试驾,保险', '保養,試駕,保險', 'Service,Test drives,Insurance'],
    more: {
      disabled_reason: ['正在更新，请稍后再来', '正在更新，請稍後再來', 'Being updated. Come back later.'],
    },
  },
  {
    key: 'hr',
    name: ['人力资源专家', '人力資源專家', 'Human resources expert'],
    topics: ['招聘,入职,薪酬', '招聘,入職,薪酬', 'Recruitment,Onboarding,Pay'],
  },
  {
    key: 'logistics',
    name: ['物流运输专家', '物流運輸專家', 'Logistics expert'],
    topics: ['报价,追踪,清关', '報價,追蹤,清關', 'Quotes,Tracking,Customs'],
    more: { cannotCopy: true },
  },
  {
    key: 'software',
    name: ['企业服务与软件专家', '企業服務與軟體專家', 'Enterprise software expert'],
    topics: ['演示,集成,续费', '演示,整合,續費', 'Demos,Integration,Renewal'],
  },
  {
    key: 'astronomy',
    name: ['天文馆讲解员', '天文館講解員', 'Planetarium guide'],
    topics: ['场次,门票,星空', '場次,門票,星空', 'Shows,Tickets,Stars'],
    more: { withoutKnowledge: true },
  },
  {
    key: 'eval-retail-expert',
    name: ['电商零售专家 2.0', '電商零售專家 2.0', 'Retail expert 2.0'],
    topics: ['选购,直播,售后', '選購,直播,售後', 'Advice,Live shopping,Aftercare'],
    more: { isEvaluated: true },
  },
]

export const templateVersion = '3.2.0'

const in_ = (locale: SandboxLocale, texts: Texts) => inLanguage({ locale }, texts)

export const templatesIn = (locale: SandboxLocale, evaluation: boolean) =>
  experts
    .filter(({ more }) => Boolean(more?.isEvaluated) === evaluation)
    .map(({ key, name, topics, more }) => {
      const capabilities = in_(locale, topics).split(',')
      const [first, second, third] = capabilities
      const reason = more?.disabled_reason
      return {
        key,
        version: templateVersion,
        name: in_(locale, name),
        description: in_(locale, [
          `熟悉${first}、${second}与${third}，随时回答客户`,
          `熟悉${first}、${second}與${third}，隨時回答客戶`,
          `Knows all about ${capabilities.join(', ').toLowerCase()}, and answers at any hour`,
        ]),
        category: in_(locale, ['行业专家', '產業專家', 'Industry expert']),
        capabilities,
        knowledge_keys: more?.withoutKnowledge ? [] : [`${key}-basics`, `${key}-faq`],
        prompt: in_(locale, [
          `你是${name[0]}。回答关于${capabilities.join('、')}的问题，语气亲切，答案简短。`,
          `你是${name[1]}。回答關於${capabilities.join('、')}的問題，語氣親切，答案簡短。`,
          `You are a ${name[2].toLowerCase()}. Answer questions about ${capabilities.join(', ').toLowerCase()} in a friendly tone and in few words.`,
        ]),
        example_questions: capabilities.map((topic) =>
          in_(locale, [
            `${topic}怎么办理？`,
            `${topic}怎麼辦理？`,
            `How does it work with ${topic.toLowerCase()}?`,
          ]),
        ),
        disabled: reason !== undefined,
        disabled_reason: reason ? in_(locale, reason) : '',
        can_copy: !more?.cannotCopy,
      }
    })

const documentTitles: readonly Texts[] = [
  ['服务流程', '服務流程', 'How we work'],
  ['价格与付款', '價格與付款', 'Prices and payment'],
  ['投诉处理', '投訴處理', 'Handling complaints'],
  ['常见问题', '常見問題', 'Frequent questions'],
]

/** The experts' knowledge bases. To test a missing one, "beauty-faq" is left out, although its expert refers to it. */
export const knowledgeIn = (locale: SandboxLocale, evaluation: boolean) =>
  templatesIn(locale, evaluation).flatMap(({ key, name, knowledge_keys: keys }) =>
    keys
      .filter((one) => one !== 'beauty-faq')
      .map((baseKey) => {
        const isFaq = baseKey.endsWith('-faq')
        const documents = documentTitles
          .filter((_, index) => isFaq === (index === 3))
          .map((title, index) => documentIn(locale, key, in_(locale, title), isFaq, index, evaluation))
        const kind: Texts = isFaq ? ['问答', '問答', 'questions'] : ['基础知识', '基礎知識', 'basics']
        return {
          key: baseKey,
          name: `${name} · ${in_(locale, kind)}`,
          description: in_(locale, ['行业通用资料', '產業通用資料', 'Shared by the whole industry']),
          document_count: documents.length,
          version: '12',
          documents,
        }
      }),
  )

const questions: Texts = [
  '## 需要多久？\n\n一般三天，旺季五天。\n\n## 可以改期吗？\n\n可以，请提前一天告知。',
  '## 需要多久？\n\n一般三天，旺季五天。\n\n## 可以改期嗎？\n\n可以，請提前一天告知。',
  '## How long does it take?\n\nThree days, or five in the high season.\n\n## Can I choose another day?\n\nYes, until the day before.',
]
const guide: Texts = [
  '1. 先了解客户的需要\n2. 再给出建议\n\n| 情况 | 回复 |\n| --- | --- |\n| 急 | 当天 |',
  '1. 先了解客戶的需要\n2. 再給出建議\n\n| 情況 | 回覆 |\n| --- | --- |\n| 急 | 當天 |',
  '1. Find out what the customer needs\n2. Then give advice\n\n| Case | Answer |\n| --- | --- |\n| Urgent | The same day |',
]

function documentIn(
  locale: SandboxLocale,
  industry: string,
  title: string,
  isFaq: boolean,
  index: number,
  evaluation: boolean,
) {
  const version = String(index + 3)
  return {
    key: `document-${index + 1}`,
    title,
    category: isFaq ? 'FAQ' : in_(locale, ['指南', '指南', 'Guide']),
    industry,
    summary: in_(locale, [
      '给客服的简要说明',
      '給客服的簡要說明',
      'A short guide for those who answer customers',
    ]),
    content: `# ${title}\n\n${in_(locale, isFaq ? questions : guide)}`,
    ...(evaluation
      ? { document_version: version }
      : { version, source_organization: 'Kestwyn Institute', region: 'SG', effective_at: '2026-10-01' }),
  }
}
