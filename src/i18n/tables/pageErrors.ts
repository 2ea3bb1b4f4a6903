import type { TextTable } from '../translate'

/** What went wrong in one particular operation. */
export const operationErrors = {
  chat_not_connected: ['聊天未连接，请稍候…', '聊天未連線，請稍候…', 'Chat is not connected. Please wait.'],
  file_upload_failed_detail: ['文件 {name} 上传失败：{reason}', '檔案 {name} 上傳失敗：{reason}', 'Could not upload {name}: {reason}'],
  product_status_confirm: ['确定要{action}商品“{name}”吗？', '確定要{action}商品「{name}」嗎？', '{action} “{name}”?'],
  channel_id_required: ['缺少渠道 ID', '缺少渠道 ID', 'Channel ID is missing.'],
  activation_load_failed: ['获取激活信息失败', '取得啟用資訊失敗', 'Could not load activation details.'],
  plugin_http_error: ['浏览器插件请求失败（HTTP {status}）', '瀏覽器外掛請求失敗（HTTP {status}）', 'Browser extension request failed (HTTP {status}).'],
  plugin_api_error: ['浏览器插件请求失败（{code}）：{reason}', '瀏覽器外掛請求失敗（{code}）：{reason}', 'Browser extension request failed ({code}): {reason}'],
  material_read_only: ['当前账号仅可查看素材库', '目前帳號僅可檢視素材庫', 'You have view-only access to materials.'],
  material_publish_failed: ['素材已保存为草稿，但发布失败，请稍后重试', '素材已儲存為草稿，但發佈失敗，請稍後重試', 'Draft saved, but publishing failed. Try again later.'],
  skill_template_unavailable: ['无法加载 Skill 模板，请重试', '無法載入 Skill 範本，請重試', 'Could not load the skill template. Try again.'],
  skill_detail_unavailable: ['无法加载 Skill 详情，请重试', '無法載入 Skill 詳情，請重試', 'Could not load skill details. Try again.'],
  quota_load_failed: ['无法加载额度概览，请重试', '無法載入額度概覽，請重試', 'Could not load your quota. Try again.'],
  model_unavailable: ['未配置可用的默认{type}模型，请联系管理员', '尚未設定可用的預設{type}模型，請聯絡管理員', 'No default {type} model is available. Contact your admin.'],
  preview_incomplete: ['预览未完成，请重试', '預覽未完成，請重試', 'Preview did not finish. Try again.'],
  identity_changed: ['账号或租户已变更，请重新开始创建', '帳號或租戶已變更，請重新開始建立', 'Your account or workspace changed. Start again.'],
  response_image_format: ['返回图片格式无效', '傳回的圖片格式無效', 'The returned image format is invalid.'],
  response_image_size: ['返回图片为空或超过20 MB', '傳回的圖片為空或超過20 MB', 'The returned image is empty or exceeds 20 MB.'],
} satisfies TextTable

/** What a page says that could not be shown. */
export const pageErrors = {
  not_found_title: ['找不到页面', '找不到頁面', 'Page not found'],
  not_found_description: ['页面可能已移除，或地址有误。', '頁面可能已移除，或網址有誤。', 'This page was removed or the address is incorrect.'],
  server_title: ['页面暂时无法打开', '頁面暫時無法開啟', 'Could not open this page'],
  server_description: ['请重试，或返回首页继续操作。', '請重試，或返回首頁繼續操作。', 'Try again or return home.'],
  retry: ['重试', '重試', 'Try again'],
  home: ['返回首页', '返回首頁', 'Go home'],
} satisfies TextTable
