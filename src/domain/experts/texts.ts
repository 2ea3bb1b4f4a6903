import { textsOf } from '@/i18n/translate'

/** Texts for creating a bot from an expert, which is a bot template for one industry. */
export const expertCreationText = textsOf('mobile.', {
  expertUnavailable: ['模板暂不可用', '範本暫時無法使用', 'Template unavailable'],
  expertRestoreFailed: ['无法恢复上次的请求，请检查登录状态和设备存储后重新打开。', '無法恢復上次的請求，請檢查登入狀態和裝置儲存空間後重新開啟。', 'Could not restore the last request. Check your sign-in and device storage, then reopen.'],
  expertUncertain: ['尚未确认是否创建成功。可以重试，不会重复创建。', '尚未確認是否建立成功。可以重試，不會重複建立。', 'Creation is unconfirmed. Retry resumes the same request.'],
  expertPersonaInstruction: ['你的昵称是「{name}」，是所在行业的 AI 服务助手。自我介绍或被问到名字时，使用该昵称并说明你的行业角色，不要在每次回复中重复自我介绍。', '你的暱稱是「{name}」，是所在行業的 AI 服務助手。自我介紹或被問到名字時，使用該暱稱並說明你的行業角色，不要在每次回覆中重複自我介紹。', 'Your nickname is 「{name}」. You are an AI service assistant for your industry. Use this nickname and explain your industry role when introducing yourself or when asked your name. Do not repeat your introduction in every reply.'],
})

/** The names by which the bots introduce themselves, by industry. */
export const nicknameIn = textsOf('mobile.expertNickname.', {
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
export type IndustryKey = Parameters<typeof nicknameIn>[0]
