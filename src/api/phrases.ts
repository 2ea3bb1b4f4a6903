import { goHttp } from '@/core/request'

export interface NewPhrase {
  /** Its name. */
  description: string
  content: string
  sourceConversationId: number
  sourceMessageId: number
}

/** The short texts that a member of staff keeps for the chat. */
export const phraseApi = {
  list: (keyword = '', page = 1, scope = 'private') =>
    goHttp.get('/api/customer/phrases', { keyword, page, scope }),
  create: (phrase: NewPhrase) => goHttp.post('/api/customer/phrases', phrase, { showMsg: true }),
}
