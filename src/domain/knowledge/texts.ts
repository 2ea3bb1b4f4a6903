import { registerErrorTexts } from '@/i18n/errors'

/** Error messages for the creation of bots and knowledge bases. */
registerErrorTexts('operations', {
  model_unavailable: ['未配置可用的默认{type}模型，请联系管理员', '尚未設定可用的預設{type}模型，請聯絡管理員', 'No default {type} model is available. Contact your admin.'],
  identity_changed: ['账号或租户已变更，请重新开始创建', '帳號或租戶已變更，請重新開始建立', 'Your account or workspace changed. Start again.'],
})
