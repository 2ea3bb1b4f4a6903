import '../texts'

/** Records voice messages. */

export interface VoiceCapture {
  /**
   * Ends the recording and returns the file, or undefined if it was cancelled. Further calls return the same result.
   */
  stop: (cancel?: boolean) => Promise<File | undefined>
}

/** The length of the longest and of the shortest voice message, in milliseconds. */
const longest = 60_000
const shortest = 600

/** The file types to record, the best first. Safari can record WebM but not play it, so MP4 comes first there. */
const types = /apple/i.test(globalThis.navigator?.vendor ?? '')
  ? ['audio/mp4', 'audio/webm;codecs=opus', 'audio/webm']
  : ['audio/webm;codecs=opus', 'audio/mp4', 'audio/webm']

/** Fails if there is no microphone, or no permission to use it. */
export async function startBrowserVoiceCapture(): Promise<VoiceCapture> {
  const { mediaDevices } = navigator as Partial<Navigator>
  if (!mediaDevices?.getUserMedia || typeof MediaRecorder === 'undefined')
    throw new Error('mobile.cvVoiceUnavailable')
  const stream = await mediaDevices.getUserMedia({ audio: true }).catch((cause: unknown) => {
    throw new Error('mobile.cvVoicePermission', { cause })
  })
  const release = () => {
    for (const track of stream.getTracks()) track.stop()
  }
  try {
    const mimeType = types.find((type) => MediaRecorder.isTypeSupported(type))
    return record(new MediaRecorder(stream, mimeType ? { mimeType } : {}), release)
  } catch (cause) {
    release()
    throw new Error('mobile.cvVoiceUnavailable', { cause })
  }
}

function record(recorder: MediaRecorder, release: () => void): VoiceCapture {
  const chunks: Blob[] = []
  let cancelled = false
  const started = performance.now()
  const stop = () => {
    if (recorder.state !== 'inactive') recorder.stop()
  }
  const timer = setTimeout(stop, longest)

  const result = new Promise<File | undefined>((resolve, reject) => {
    const end = () => {
      clearTimeout(timer)
      release()
    }
    recorder.ondataavailable = ({ data }) => data.size && chunks.push(data)
    recorder.onerror = () => {
      end()
      reject(new Error('mobile.cvVoiceUnavailable'))
    }
    recorder.onstop = () => {
      end()
      if (cancelled) resolve(undefined)
      else if (performance.now() - started < shortest) reject(new Error('mobile.cvVoiceShort'))
      else resolve(toFile(chunks, recorder.mimeType))
    }
  })
  // Callers learn of a failure from `stop`. This line only keeps the browser from logging it as unhandled.
  result.catch(() => undefined)
  recorder.start()
  return {
    stop: (cancel = false) => {
      cancelled ||= cancel
      stop()
      return result
    },
  }
}

/** The server refuses types with parameters, such as "audio/webm;codecs=opus". */
function toFile(chunks: Blob[], recorded: string): File {
  const type = recorded.split(';')[0]?.trim() || 'audio/webm'
  return new File(chunks, type.includes('mp4') ? 'voice.m4a' : 'voice.webm', { type })
}
