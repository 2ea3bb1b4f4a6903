import { goHttp, type RequestOptions } from '@/core/request'
import { firstText, recordsOf, trimmedText, type UnknownRecord } from '@/core/records'

/** A voice in which the platform speaks: one of its own, or a copy of somebody's. */
interface ReplyVoice {
  id: string
  name: string
  /** Only one that is "ready" or "available" can speak. */
  status: string
  source: 'system' | 'custom'
  /** A sample of it; empty for none. */
  previewUrl: string
}

const readVoice = ({ id, name, displayName, ...voice }: UnknownRecord): ReplyVoice => ({
  id: firstText(id),
  name: firstText(name, displayName, id),
  status: firstText(voice.status),
  source: voice.source === 'custom' ? 'custom' : 'system',
  previewUrl: trimmedText(voice.preview_url, voice.previewUrl),
})

export const voiceReplyApi = {
  listVoices: async (options?: RequestOptions): Promise<ReplyVoice[]> =>
    recordsOf(await goHttp.get('/api/voice-reply/voices', {}, options)).map(readVoice),
}
