import type { TextTriple } from '@/i18n/translate'

export type SystemTagEntry = readonly [name: TextTriple, description: TextTriple]

/** The built-in groups of tags, by code. They are translated here, since the server has only Chinese names. */
export const systemTagGroups: Readonly<Record<string, SystemTagEntry>> = {
  lifecycle: [
    ['客户生命周期', '客戶生命週期', 'Lifecycle'],
    [
      '记录客户从新建联到成交、复购的阶段，每位客户只有一个有效标签。',
      '記錄客戶從新建聯到成交、回購的階段，每位客戶只有一個有效標籤。',
      'Tracks the customer journey from new contact to purchase and repeat purchase. Only one active tag per customer.',
    ],
  ],
  intent_level: [
    ['购买意向', '購買意向', 'Purchase intent'],
    [
      '反映客户当前的购买信号；依据不足时不打意向标签。',
      '反映客戶目前的購買訊號；依據不足時不標記意向標籤。',
      'Reflects current buying signals. No intent tag is assigned without sufficient evidence.',
    ],
  ],
  engagement_state: [
    ['互动活跃度', '互動活躍度', 'Engagement'],
    [
      '按客户最近一次有效回复重新计算；没有有效会话时不打标签。',
      '依客戶最近一次有效回覆重新計算；沒有有效會話時不標記標籤。',
      'Recalculated from the last valid customer reply. No tag is assigned without a valid conversation.',
    ],
  ],
  customer_value: [
    ['客户价值', '客戶價值', 'Customer value'],
    [
      '按已付款订单和本企业的价值阈值计算，每位客户只有一个有效标签。',
      '依已付款訂單和本企業的價值門檻計算，每位客戶只有一個有效標籤。',
      'Calculated from paid orders and tenant value thresholds. Only one active tag per customer.',
    ],
  ],
  customer_type: [
    ['客户类型', '客戶類型', 'Customer type'],
    [
      '区分个人、企业和企业微信内部联系人，用于统计、分流和营销排除。',
      '區分個人、企業和企業微信內部聯絡人，用於統計、分流和營銷排除。',
      'Distinguishes individuals, businesses, and internal WeCom contacts for reporting, routing, and marketing exclusions.',
    ],
  ],
  profile_completeness: [
    ['资料完整度', '資料完整度', 'Profile completeness'],
    [
      '根据客户的姓名、联系方式、地区和企业信息更新。',
      '根據客戶的姓名、聯絡方式、地區和企業資訊更新。',
      "Updated from the customer's name, contact details, region, and company information.",
    ],
  ],
  need_topic: [
    ['需求主题', '需求主題', 'Topics'],
    [
      'AI 从会话中识别客户当前关心的业务主题，可有多个标签。',
      'AI 從會話中識別客戶目前關心的業務主題，可有多個標籤。',
      'AI identifies current business topics from conversations. Multiple tags are allowed.',
    ],
  ],
  preference: [
    ['客户偏好', '客戶偏好', 'Preferences'],
    [
      'AI 从多次一致的表达中识别长期偏好，单次微弱信号不算。',
      'AI 從多次一致的表達中識別長期偏好，單次微弱訊號不算。',
      'AI identifies lasting preferences from repeated, consistent statements. One weak signal is not enough.',
    ],
  ],
  service_risk: [
    ['服务与风险', '服務與風險', 'Service & risk'],
    [
      '根据会话、营销和渠道安全事件更新；安全类标签不能手动移除。',
      '根據會話、營銷和渠道安全事件更新；安全類標籤不能手動移除。',
      'Updated from conversation, marketing, and channel safety events. Safety tags cannot be removed manually.',
    ],
  ],
}

/** The tags of the system groups, by the code of the group and the code of the tag. */
export const systemTags: Readonly<Record<string, Readonly<Record<string, SystemTagEntry>>>> = {
  lifecycle: {
    lifecycle_new: [
      ['新客户', '新客戶', 'New customer'],
      [
        '客户已创建，尚未进入其他阶段。',
        '客戶已建立，尚未進入其他階段。',
        'Customer created; no other lifecycle stage applies yet.',
      ],
    ],
    lifecycle_engaging: [
      ['沟通中', '溝通中', 'In conversation'],
      [
        '客户有过有效回复，但还没有明确的购买意向。',
        '客戶有過有效回覆，但還沒有明確的購買意向。',
        'Has replied meaningfully but has no clear buying intent yet.',
      ],
    ],
    lifecycle_lead: [
      ['潜在客户', '潛在客戶', 'Prospect'],
      ['AI 识别到明确的业务需求。', 'AI 識別到明確的業務需求。', 'AI identified a clear business need.'],
    ],
    lifecycle_opportunity: [
      ['销售机会', '銷售機會', 'Sales opportunity'],
      [
        '询问过价格、索要过方案或报价，或预约过演示。',
        '詢問過價格、索取過方案或報價，或預約過展示。',
        'Asked about pricing, requested a proposal or quote, or booked a demo.',
      ],
    ],
    lifecycle_customer: [
      ['成交客户', '成交客戶', 'Paying customer'],
      ['已付款订单总额大于 0。', '已付款訂單總額大於 0。', 'Total paid order value is greater than 0.'],
    ],
    lifecycle_repeat: [
      ['复购客户', '回購客戶', 'Repeat customer'],
      ['至少完成过 2 笔订单。', '至少完成過 2 筆訂單。', 'Has at least 2 completed orders.'],
    ],
    lifecycle_churn_risk: [
      ['流失风险', '流失風險', 'At risk of churn'],
      [
        '有过购买，并已达到本企业的流失阈值。',
        '有過購買，並已達到本企業的流失門檻。',
        "Has purchased before and reached the tenant's churn threshold.",
      ],
    ],
  },
  intent_level: {
    intent_low: [
      ['低意向', '低意向', 'Low intent'],
      [
        '只是浏览，或明确表示暂不考虑购买。',
        '只是瀏覽，或明確表示暫不考慮購買。',
        'Only browsing or explicitly not considering a purchase now.',
      ],
    ],
    intent_medium: [
      ['中意向', '中意向', 'Medium intent'],
      [
        '需求明确，但没有明显的预算、报价或时间信号。',
        '需求明確，但沒有明顯的預算、報價或時間訊號。',
        'Has a clear need but no strong budget, quote, or timing signals.',
      ],
    ],
    intent_high: [
      ['高意向', '高意向', 'High intent'],
      [
        '询问过价格、方案、数量或预算，或要求销售联系。',
        '詢問過價格、方案、數量或預算，或要求業務聯絡。',
        'Asked about pricing, solutions, quantities, or budget, or requested sales contact.',
      ],
    ],
  },
  engagement_state: {
    engagement_active_7d: [
      ['7 天内活跃', '7 天內活躍', 'Active: last 7 days'],
      [
        '最近一次有效互动在 0–7 天前。',
        '最近一次有效互動在 0–7 天前。',
        'Last valid interaction was 0–7 days ago.',
      ],
    ],
    engagement_active_30d: [
      ['30 天内有互动', '30 天內有互動', 'Engaged: last 30 days'],
      [
        '最近一次有效互动在 8–29 天前。',
        '最近一次有效互動在 8–29 天前。',
        'Last valid interaction was 8–29 days ago.',
      ],
    ],
    engagement_silent_light: [
      ['沉睡 30–60 天', '沉睡 30–60 天', 'Inactive: 30–60 days'],
      [
        '最近一次有效互动在 30–60 天前。',
        '最近一次有效互動在 30–60 天前。',
        'Last valid interaction was 30–60 days ago.',
      ],
    ],
    engagement_silent_medium: [
      ['沉睡 61–90 天', '沉睡 61–90 天', 'Inactive: 61–90 days'],
      [
        '最近一次有效互动在 61–90 天前。',
        '最近一次有效互動在 61–90 天前。',
        'Last valid interaction was 61–90 days ago.',
      ],
    ],
    engagement_silent_deep: [
      ['沉睡 91–179 天', '沉睡 91–179 天', 'Inactive: 91–179 days'],
      [
        '最近一次有效互动在 91–179 天前。',
        '最近一次有效互動在 91–179 天前。',
        'Last valid interaction was 91–179 days ago.',
      ],
    ],
    engagement_silent_long: [
      ['沉睡 180 天以上', '沉睡 180 天以上', 'Inactive: 180+ days'],
      [
        '最近一次有效互动在至少 180 天前。',
        '最近一次有效互動在至少 180 天前。',
        'Last valid interaction was at least 180 days ago.',
      ],
    ],
  },
  customer_value: {
    value_standard: [
      ['普通客户', '普通客戶', 'Standard customer'],
      [
        '累计消费位于本企业的 P0–P49 区间。',
        '累計消費位於本企業的 P0–P49 區間。',
        "Total purchase value is in the tenant's P0–P49 range.",
      ],
    ],
    value_growth: [
      ['成长客户', '成長客戶', 'Growing customer'],
      [
        '累计消费位于 P50–P89 区间。',
        '累計消費位於 P50–P89 區間。',
        'Total purchase value is in the P50–P89 range.',
      ],
    ],
    value_high: [
      ['高价值客户', '高價值客戶', 'High-value customer'],
      [
        '累计消费位于 P90–P98 区间。',
        '累計消費位於 P90–P98 區間。',
        'Total purchase value is in the P90–P98 range.',
      ],
    ],
    value_vip: [
      ['VIP 客户', 'VIP 客戶', 'VIP customer'],
      [
        '累计消费达到 P99，或由员工手动设为 VIP。',
        '累計消費達到 P99，或由員工手動設為 VIP。',
        'Total purchase value reaches P99, or VIP status was assigned manually.',
      ],
    ],
  },
  customer_type: {
    type_individual: [
      ['个人客户', '個人客戶', 'Individual'],
      [
        '明确以个人身份购买，或经人工确认。',
        '明確以個人身分購買，或經人工確認。',
        'Explicitly purchasing as an individual, or confirmed manually.',
      ],
    ],
    type_business: [
      ['企业客户', '企業客戶', 'Business'],
      [
        '提供过企业信息，或明确代表企业咨询。',
        '提供過企業資訊，或明確代表企業諮詢。',
        'Provided company details or explicitly inquired on behalf of a business.',
      ],
    ],
    type_internal_contact: [
      ['内部联系人', '內部聯絡人', 'Internal contact'],
      [
        '从企业微信同步，联系人类型为内部。',
        '從企業微信同步，聯絡人類型為內部。',
        'Synced from WeCom with contact type internal.',
      ],
    ],
  },
  profile_completeness: {
    profile_incomplete: [
      ['资料不完整', '資料不完整', 'Incomplete profile'],
      [
        '电话和邮箱都缺失，或姓名只是渠道的匿名 ID。',
        '電話和電郵都缺少，或姓名只是渠道的匿名 ID。',
        'Both phone and email are missing, or the name is only an anonymous channel ID.',
      ],
    ],
    profile_contactable: [
      ['可联系', '可聯絡', 'Contact details available'],
      [
        '有有效的电话号码或邮箱地址。',
        '有有效的電話號碼或電郵地址。',
        'Has a valid phone number or email address.',
      ],
    ],
    profile_complete: [
      ['资料完整', '資料完整', 'Complete profile'],
      [
        '有有效的姓名、联系方式和地区；企业还需有公司名称。',
        '有有效的姓名、聯絡方式和地區；企業還需有公司名稱。',
        'Has a valid name, contact details, and region. Businesses also need a company name.',
      ],
    ],
  },
  need_topic: {
    need_product_info: [
      ['产品咨询', '產品諮詢', 'Product inquiry'],
      [
        '询问产品功能、规格或使用场景。',
        '詢問產品功能、規格或使用情境。',
        'Asks about product capabilities, specifications, or use cases.',
      ],
    ],
    need_pricing: [
      ['价格咨询', '價格諮詢', 'Pricing inquiry'],
      [
        '询问价格、套餐、优惠或报价。',
        '詢問價格、方案、優惠或報價。',
        'Asks about pricing, plans, discounts, or quotes.',
      ],
    ],
    need_demo: [
      ['演示 / 试用', '展示 / 試用', 'Demo / trial'],
      [
        '希望演示、试用或开通产品。',
        '希望展示、試用或開通產品。',
        'Requests a demo, trial, or access to try the product.',
      ],
    ],
    need_solution: [
      ['方案咨询', '方案諮詢', 'Solution inquiry'],
      [
        '询问解决方案、实施或集成。',
        '詢問解決方案、導入或整合。',
        'Asks about solutions, implementation, or integrations.',
      ],
    ],
    need_enterprise_purchase: [
      ['企业采购', '企業採購', 'Business procurement'],
      [
        '提到采购数量、预算、决策流程或上线时间。',
        '提到採購數量、預算、決策流程或上線時間。',
        'Mentions purchase quantities, budget, decision process, or launch timing.',
      ],
    ],
    need_order: [
      ['订单咨询', '訂單諮詢', 'Order inquiry'],
      [
        '询问下单、付款、物流或订单状态。',
        '詢問下單、付款、物流或訂單狀態。',
        'Asks about ordering, payment, shipping, or order status.',
      ],
    ],
    need_after_sales: [
      ['售后支持', '售後支援', 'After-sales support'],
      [
        '需要使用、故障、退换货或账号方面的帮助。',
        '需要使用、故障、退換貨或帳號方面的協助。',
        'Needs help with product use, faults, returns, exchanges, or account issues.',
      ],
    ],
    need_complaint: [
      ['投诉 / 纠纷', '投訴 / 糾紛', 'Complaint / dispute'],
      [
        '明确提出投诉、纠纷、法律或监管问题。',
        '明確提出投訴、糾紛、法律或監管問題。',
        'Explicitly raises a complaint, dispute, legal, or regulatory concern.',
      ],
    ],
  },
  preference: {
    preference_price_sensitive: [
      ['关注价格', '關注價格', 'Price-conscious'],
      [
        '多次关注价格、优惠或预算限制。',
        '多次關注價格、優惠或預算限制。',
        'Repeatedly focuses on price, discounts, or budget limits.',
      ],
    ],
    preference_efficiency: [
      ['注重效率', '注重效率', 'Values efficiency'],
      [
        '看重上线速度、响应时间或自动化。',
        '看重上線速度、回應時間或自動化。',
        'Values launch speed, response times, or automation.',
      ],
    ],
    preference_quality: [
      ['注重品质', '注重品質', 'Values quality'],
      [
        '看重质量、可靠性或专业度。',
        '看重品質、可靠性或專業度。',
        'Values quality, reliability, or expertise.',
      ],
    ],
    preference_service: [
      ['注重服务', '注重服務', 'Values service'],
      [
        '看重支持、培训或售后服务。',
        '看重支援、培訓或售後服務。',
        'Values support, training, or after-sales service.',
      ],
    ],
    preference_security: [
      ['注重安全', '注重安全', 'Values security'],
      [
        '看重隐私、权限、审计或合规。',
        '看重隱私、權限、稽核或合規。',
        'Values privacy, permissions, auditing, or compliance.',
      ],
    ],
  },
  service_risk: {
    risk_unresolved: [
      ['多次未解决', '多次未解決', 'Repeatedly unresolved'],
      [
        '同一问题连续多轮未解决，已达到设定的轮数。',
        '同一問題連續多輪未解決，已達到設定的輪數。',
        'The same issue remains unresolved after the configured number of consecutive turns.',
      ],
    ],
    risk_complaint: [
      ['投诉风险', '投訴風險', 'Complaint risk'],
      [
        '命中投诉、法律、安全或重大纠纷规则。',
        '命中投訴、法律、安全或重大糾紛規則。',
        'Matches a complaint, legal, safety, or major dispute rule.',
      ],
    ],
    risk_unsubscribed: [
      ['拒绝营销', '拒絕營銷', 'Marketing opt-out'],
      [
        '客户已退订，禁止主动营销触达。',
        '客戶已退訂，禁止主動營銷聯絡。',
        'Customer opted out. Proactive marketing contact is prohibited.',
      ],
    ],
    risk_blocked: [
      ['已拉黑', '已封鎖', 'Blocked'],
      [
        '出现在来源账号的黑名单中。',
        '出現在來源帳號的黑名單中。',
        "Appears on the source account's blocklist.",
      ],
    ],
  },
}
