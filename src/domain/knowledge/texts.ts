import { registerErrorTexts } from '@/i18n/errors'

/** Knowledge, products, materials and skills, and the bots that work with them. */
registerErrorTexts('operations', {
  model_unavailable: ['未配置可用的默认{type}模型，请联系管理员', '尚未設定可用的預設{type}模型，請聯絡管理員', 'No default {type} model is available. Contact your admin.'],
  preview_incomplete: ['预览未完成，请重试', '預覽未完成，請重試', 'Preview did not finish. Try again.'],
  identity_changed: ['账号或租户已变更，请重新开始创建', '帳號或租戶已變更，請重新開始建立', 'Your account or workspace changed. Start again.'],
  response_image_format: ['返回图片格式无效', '傳回的圖片格式無效', 'The returned image format is invalid.'],
  response_image_size: ['返回图片为空或超过20 MB', '傳回的圖片為空或超過20 MB', 'The returned image is empty or exceeds 20 MB.'],
  skill_template_unavailable: ['无法加载 Skill 模板，请重试', '無法載入 Skill 範本，請重試', 'Could not load the skill template. Try again.'],
  skill_detail_unavailable: ['无法加载 Skill 详情，请重试', '無法載入 Skill 詳情，請重試', 'Could not load skill details. Try again.'],
  material_read_only: ['当前账号仅可查看素材库', '目前帳號僅可檢視素材庫', 'You have view-only access to materials.'],
  material_publish_failed: ['素材已保存为草稿，但发布失败，请稍后重试', '素材已儲存為草稿，但發佈失敗，請稍後重試', 'Draft saved, but publishing failed. Try again later.'],
  product_status_confirm: ['确定要{action}商品“{name}”吗？', '確定要{action}商品「{name}」嗎？', '{action} “{name}”?'],
})
