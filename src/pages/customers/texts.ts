import { textsOf } from '@/i18n/translate'

export const customerListText = textsOf('mobile.', {
  cvNotesStopped: ['已停止：{done} 位已追加，{left} 位未追加', '已停止：{done} 位已附加，{left} 位未附加', 'Stopped: added for {done}, not for {left}'],
  cvPhoneCharacters: ['电话只能包含数字、空格、“+”和“-”。国家/地区代码后的“(0)”通常应省略。', '電話只能包含數字、空格、「+」和「-」。國家/地區代碼後的「(0)」通常應省略。', 'Use only digits, spaces, + and -. A “(0)” after the country code is usually left out.'],

  cvSyncPartial: ['仅同步已加载的记录。如需其余记录，请先加载更多。', '僅同步已載入的紀錄。如需其餘紀錄，請先載入更多。', 'Only the records loaded so far will sync. Load more to include the rest.'],
  cvSyncGroupsFailed: ['联系人已同步，群聊同步失败：{reason}', '聯絡人已同步，群組同步失敗：{reason}', 'Contacts are synced, but groups failed: {reason}'],
})
