import { goHttp } from '@/core/request'

export interface NewPhrase {
  /** The name of the phrase. */
  description: string
  content: string
  sourceConversationId: number
  sourceMessageId: number
}

/** The short texts that users save for their replies in the chat. */
export const phraseApi = {
  list: (keyword = '', page = 1, scope = 'private') =>
    goHttp.get('/api/customer/phrases', { keyword, page, scope }),
  create: (phrase: NewPhrase) => goHttp.post('/api/customer/phrases', phrase, { showMsg: true }),
}
