import { computed, ref, shallowRef, watch } from 'vue'
import { appApi } from '@/api'
import { ensurePageAccess } from '@/core/access'
import { errorText, unwrapData } from '@/core/answers'
import { isRecord, type UnknownRecord } from '@/core/records'
import { sessionStore } from '@/core/session'
import { useTask } from '@/core/useTask'
import { onPageShow } from '@/platform/pages'
import { describeIdentity } from './identity'
import { readUsage } from './usage'

export function useMore() {
  const profile = shallowRef<UnknownRecord>({})
  const quotas = shallowRef<readonly unknown[]>([])
  const error = ref('')

  const reading = useTask(async () =>
    (await ensurePageAccess())
      ? Promise.allSettled([appApi.user.getProfile(), appApi.billing.getQuotaSummary()])
      : [],
  )

  async function load(): Promise<void> {
    if (reading.busy) return
    error.value = ''
    try {
      const [profileAnswer, quotaAnswer] = (await reading.run()) ?? []
      // Without a new profile the last one still tells who is signed in.
      if (profileAnswer?.status === 'fulfilled') profile.value = payloadOf(profileAnswer.value)
      if (quotaAnswer?.status === 'fulfilled') {
        const { resources } = payloadOf(quotaAnswer.value)
        quotas.value = Array.isArray(resources) ? resources : []
      } else if (quotaAnswer) {
        quotas.value = []
        error.value = errorText(quotaAnswer.reason)
      }
    } catch (failure) {
      error.value = errorText(failure)
    }
  }
  onPageShow(load)

  watch(
    () => sessionStore.authRevision,
    () => {
      profile.value = {}
      quotas.value = []
    },
  )

  return {
    identity: computed(() => describeIdentity(profile.value, sessionStore.user)),
    usage: computed(() => readUsage(quotas.value)),
    error,
    load,
  }
}

function payloadOf(answer: unknown): UnknownRecord {
  const payload = unwrapData(answer)
  return isRecord(payload) ? payload : {}
}
