import { textsOf } from '@/i18n/translate'

/** Words that the pages of bots, channels, tags and other records share. */
export const resourceText = textsOf('mobile.', {
  resourceEnable: ['启用', '啟用', 'Enable'],
  resourceDisable: ['停用', '停用', 'Disable'],
  resourceReadOnly: ['由系统管理', '由系統管理', 'System managed'],
  'resourceUi.noDescription': ['暂无描述', '暫無描述', 'No description'],
  'resourceUi.configure': ['配置', '設定', 'Configure'],
  'resourceUi.move': ['移动分组', '移動分組', 'Move group'],
})
