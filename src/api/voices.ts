import { firstText, recordsOf, trimmedText, type UnknownRecord } from '@/core/records'
import { goHttp, type RequestOptions } from '@/core/request'

/** A voice for spoken replies: one of the platform's own, or a copy of a person's voice. */
interface ReplyVoice {
  id: string
  name: string
  /** The voice can be used only if this is "ready" or "available". */
  status: string
  source: 'system' | 'custom'
  /** The address of a sample; empty if there is none. */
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
