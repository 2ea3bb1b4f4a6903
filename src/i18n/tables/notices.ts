import type { TextTable } from '../translate'

/** What the app says about a list, a request or an input. */
export const noticeTexts = {
  // Lists.
  loading: ['加载中…', '載入中…', 'Loading…'],
  noData: ['暂无数据', '暫無資料', 'No data'],
  noMore: ['已显示全部', '已顯示全部', 'All loaded'],
  noResults: ['没有匹配的结果', '沒有相符的結果', 'No matches'],
  total: ['共 {count} 条', '共 {count} 筆', '{count} total'],

  // Outcomes.
  success: ['操作成功', '操作成功', 'Done'],
  saved: ['已保存', '已儲存', 'Saved'],
  cancelled: ['操作已取消', '操作已取消', 'Cancelled'],

  // Failures.
  networkError: ['网络异常，请重试', '網路異常，請重試', 'Connection failed. Retry.'],
  requestFailed: ['请求失败，请重试', '請求失敗，請重試', 'Request failed. Retry.'],
  requestTimeout: ['请求超时，请检查网络后重试', '請求逾時，請檢查網路後重試', 'Request timed out. Check your connection and retry.'],
  emptyResponse: ['服务器未返回有效数据', '伺服器未回傳有效資料', 'No data returned'],
  resourceUnavailable: ['该记录已不可用', '此紀錄已無法使用', 'This record is no longer available'],
  noPermission: ['无访问权限', '沒有存取權限', 'Access denied'],
  sessionExpired: ['登录已过期，请重新登录', '登入已過期，請重新登入', 'Session expired. Log in again'],
  resourceIdentityChanged: ['账号已变更，请重新打开此页面', '帳號已變更，請重新開啟此頁面', 'Account changed. Reopen this page'],
  required: ['请填写必填项', '請填寫必填欄位', 'Fill required fields'],
  writeUnconfirmed: ['未收到确认，可能已保存。请先查看，再重试。', '未收到確認，可能已儲存。請先查看，再重試。', 'No confirmation arrived. It may have been saved: look before you retry.'],
  changedMeanwhile: ['其他人刚刚修改了内容，请核对后重试。', '其他人剛剛修改了內容，請核對後重試。', 'Somebody else has just changed this. Check it and try again.'],
  changedByBoth: ['其他人刚刚也修改了这里，再次保存会覆盖对方的内容。如需先查看，请复制自己的内容，再重新打开。', '其他人剛剛也修改了這裡，再次儲存會覆蓋對方的內容。如需先查看，請複製自己的內容，再重新開啟。', 'Somebody else has just changed this, too. Saving again replaces their version. To read it first, copy yours and reopen this.'],
  savedBefore: ['已有一条与上次提交相同的记录。请先查看，再次保存会另建一条。', '已有一筆與上次提交相同的紀錄。請先查看，再次儲存會另建一筆。', 'There is already a record with what you sent before. Check it first: saving again creates another.'],
  cannotUpload: ['无法读取所选文件', '無法讀取所選檔案', 'Cannot read file'],
  'customerAvatar.invalid': ['头像更新失败，请重试', '頭像更新失敗，請重試', 'Photo could not be updated. Try again'],
  chatQuoteUnavailable: ['该消息无法引用，请移除引用后重试。', '此訊息無法引用，請移除引用後重試。', 'This message cannot be quoted. Remove the quote and try again.'],

  // Questions.
  appUpdated: ['应用已更新，刷新后即可继续。未保存的内容不会保留。', '應用程式已更新，重新整理後即可繼續。未儲存的內容不會保留。', 'The app was updated. Refresh to continue. Unsaved changes will be lost.'],
  appIncomplete: ['部分内容未能加载，刷新后即可继续。未保存的内容不会保留。', '部分內容未能載入，重新整理後即可繼續。未儲存的內容不會保留。', 'Part of the app could not be loaded. Refresh to continue. Unsaved changes will be lost.'],
  deleteConfirm: ['确认删除？此操作无法撤销。', '確認刪除？此操作無法復原。', 'Delete this item? This cannot be undone.'],
} satisfies TextTable
