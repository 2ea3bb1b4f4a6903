import type { TextTable } from '../translate'

/** Why a request failed. If the server sends one of these texts, the app shows it in the user's language. */
export const requestErrors = {
  failed: ['请求失败，请重试', '請求失敗，請重試', 'Request failed. Try again.'],
  success: ['操作成功', '操作成功', 'Done'],
  network: ['网络连接失败，请检查网络后重试', '網絡連線失敗，請檢查網絡後重試', 'Connection failed. Check your network.'],
  timeout: ['请求超时，请重试', '請求逾時，請重試', 'Request timed out. Try again.'],
  unauthorized: ['登录已失效，请重新登录', '登入已失效，請重新登入', 'Session expired. Sign in again.'],
  forbidden: ['没有操作权限，请联系管理员', '沒有操作權限，請聯絡管理員', 'Access denied. Contact your admin.'],
  not_found: ['请求的内容不存在或已移除', '請求的內容不存在或已移除', 'This item is unavailable or was removed.'],
  invalid_credentials: ['账号或密码错误', '帳號或密碼錯誤', 'Incorrect account or password.'],
  conflict: ['内容已发生变化，请刷新后重试', '內容已變更，請重新整理後重試', 'This item changed. Refresh and retry.'],
  too_many_requests: ['操作过于频繁，请稍后重试', '操作過於頻繁，請稍後重試', 'Too many requests. Try again later.'],
  unavailable: ['服务暂时不可用，请稍后重试', '服務暫時無法使用，請稍後重試', 'Service unavailable. Try again later.'],
  server_error: ['服务发生错误，请稍后重试', '服務發生錯誤，請稍後重試', 'Service error. Try again later.'],
  invalid_input: ['提交的内容有误，请检查后重试', '提交的內容有誤，請檢查後重試', 'Check your input and try again.'],
  invalid_response: ['服务响应异常，请重试', '服務回應異常，請重試', 'Invalid service response. Try again.'],
  configuration: ['服务尚未配置，请联系管理员', '服務尚未設定，請聯絡管理員', 'Service not configured. Contact your admin.'],
  agent_unavailable: ['当前智能体暂不可用，请联系管理员。', '目前智能體暫時無法使用，請聯絡管理員。', 'This agent is unavailable. Contact your admin.'],
  cancelled: ['操作已取消', '操作已取消', 'Action canceled.'],
} satisfies TextTable

export type RequestKind = keyof typeof requestErrors

/**
 * For each text above, messages of servers and browsers that mean the same, in lower case and without the full stop.
 */
export const errorPhraseAliases: Partial<Record<RequestKind, readonly string[]>> = {
  failed: ['请求失败', '请求失败，请重试', '请求失败，请稍后重试', '操作失败', '操作失败，请重试', '操作失败，请稍后重试', '失败', 'request failed', 'operation failed', 'error', 'internal error'],
  success: ['操作成功', '成功', '获取成功', '保存成功', '更新成功', '删除成功', '创建成功', '儲存成功', '刪除成功', '建立成功', '取得成功', '獲取成功', 'success', 'ok', 'done', 'operation successful', 'operation succeeded'],
  network: ['网络错误', '网络异常', '网络连接失败', 'network error', 'failed to fetch', 'network request failed'],
  timeout: ['请求超时', '网络超时', 'request timeout', 'request timed out', 'timeout'],
  unauthorized: ['未登录', '登录已过期', '请重新登录', 'unauthorized', 'unauthenticated', 'session expired'],
  forbidden: ['没有权限', '权限不足', '无权限访问', '无访问权限', '没有权限访问', '没有访问权限', 'forbidden', 'permission denied', 'access denied'],
  not_found: ['资源不存在', 'not found'],
  too_many_requests: ['操作过于频繁', 'too many requests', 'rate limit exceeded'],
  unavailable: ['bad gateway', 'service unavailable'],
  server_error: ['服务器错误', '服务器内部错误', 'internal server error'],
  invalid_response: ['响应格式异常'],
  cancelled: ['signal is aborted without reason', 'the operation was aborted', 'this operation was aborted', 'the user aborted a request'],
}
