import { registerErrorTexts } from '@/i18n/errors'

/** Knowledge, products, materials and skills, and the bots that work with them. */
registerErrorTexts('operations', {
  model_unavailable: ['未配置可用的默认{type}模型，请联系管理员', '尚未設定可用的預設{type}模型，請聯絡管理員', 'No default {type} model is available. Contact your admin.'],
  identity_changed: ['账号或租户已变更，请重新开始创建', '帳號或租戶已變更，請重新開始建立', 'Your account or workspace changed. Start again.'],
  skill_template_unavailable: ['无法加载 Skill 模板，请重试', '無法載入 Skill 範本，請重試', 'Could not load the skill template. Try again.'],
  skill_detail_unavailable: ['无法加载 Skill 详情，请重试', '無法載入 Skill 詳情，請重試', 'Could not load skill details. Try again.'],
  material_publish_failed: ['素材已保存为草稿，但发布失败，请稍后重试', '素材已儲存為草稿，但發佈失敗，請稍後重試', 'Draft saved, but publishing failed. Try again later.'],
})
