import { goHttp, type RequestOptions } from '@/core/request'
import { firstText, isRecord, type UnknownRecord } from '@/core/records'

/** A voice in which the platform speaks: one of its own, or a copy of somebody's. */
export interface ReplyVoice extends UnknownRecord {
  id?: string | number
  name?: string
  status?: string
  source?: string
  /** A sample of it. */
  previewUrl?: string
}

function toVoice({ preview_url, previewUrl: known, ...voice }: UnknownRecord): ReplyVoice {
  const previewUrl = [preview_url, known].map((address) => firstText(address).trim()).find(Boolean)
  return { ...voice, ...(previewUrl && { previewUrl }) }
}

export const voiceReplyApi = {
  listVoices: async (options?: RequestOptions): Promise<ReplyVoice[]> => {
    const list = await goHttp.get('/api/voice-reply/voices', {}, options)
    return Array.isArray(list) ? list.filter(isRecord).map(toVoice) : []
  },
}
