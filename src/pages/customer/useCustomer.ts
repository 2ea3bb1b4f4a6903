import { computed, reactive, shallowRef, watch } from 'vue'
import { customerApi, socialKeys, type SocialInfo } from '@/api/customers'
import { tagApi } from '@/api/tags'
import { canAccess } from '@/core/access'
import { errorText } from '@/core/answers'
import { isRecord, recordOf } from '@/core/records'
import { useLoad } from '@/core/useLoad'
import { readCustomerNotes } from '@/domain/customers/notes'
import type { CustomerAvatarRecord } from '@/domain/customers/photo'
import { validateAvatarUpdate } from '@/domain/customers/photoAnswer'
import { customerOf, readCustomer } from '@/domain/customers/record'
import { tagDisplayName } from '@/domain/tags/names'
import { listSelectedTagLabels, readTaggingGroups, type TaggingGroup } from '@/domain/tags/tagging'
import { readIntent } from './intent/intent'
import { readBaseInfo } from './profile/fields'

/** Loads a customer's profile. Its sections are loaded separately, and can fail separately. */
export function useCustomer(customerId: number) {
  const details = useLoad(
    async (signal) => {
      if (!customerId) throw new Error('mobile.noPermission')
      const [detail, baseInfo] = await Promise.all([
        customerApi.getCustomer(customerId, { signal }),
        customerApi.getCustomerBaseInfo(customerId, { signal }),
      ])
      const record = customerOf(detail)
      const info = readBaseInfo(baseInfo, record)
      return { customer: readCustomer({ ...record, ...info }), info, ...readPhoto(customerId, detail) }
    },
    { menu: 'customers' },
  )
  const intent = useLoad(async (signal) =>
    readIntent(await customerApi.getCustomerIntent(customerId, signal)),
  )
  const social = useLoad((signal) => readSocialInfo(customerId, signal))
  const notes = useLoad((signal) => readCustomerNotes(customerId, signal))
  const tagging = useLoad(async () => ({
    groups: readTaggingGroups(await tagApi.getCustomerTagging(customerId)),
  }))

  /**
   * The tags that the server returned after the user's correction. They are shown until all tags have been loaded
   * again.
   */
  const corrected = shallowRef<readonly TaggingGroup[]>()
  watch(
    () => tagging.answer,
    () => (corrected.value = undefined),
    { flush: 'sync' },
  )
  const tags = computed(() => {
    const groups = corrected.value ?? tagging.answer?.groups
    return groups
      ? listSelectedTagLabels(groups)
      : (details.answer?.customer.labels ?? []).map(tagDisplayName)
  })

  async function load() {
    const loading = details.load()
    // If the user has opened the app on this page, their permissions are known only after this request.
    if (!canAccess('customers')) await loading
    if (!customerId || !canAccess('customers')) return
    await Promise.all([loading, intent.load(), social.load(), notes.load(), tagging.load()])
  }

  return reactive({
    details,
    intent,
    social,
    notes,
    tags,
    /**
     * Whether the tags are still being loaded. Meanwhile, `tags` has only those in the customer's record, which may be
     * incomplete.
     */
    areTagsComing: computed(() => tagging.loading && !tagging.answer),
    load,
    correctTags: (groups: readonly TaggingGroup[] | undefined) => {
      corrected.value = groups
      // This also cancels a request that was sent before the save and would return the old tags.
      void tagging.load()
    },
  })
}

/** Returns the error instead of throwing it, so that the customer is shown even without a photo. */
function readPhoto(
  customerId: number,
  detail: unknown,
): { photo: CustomerAvatarRecord } | { photoError: string } {
  try {
    return { photo: validateAvatarUpdate(customerId, detail) }
  } catch (failure) {
    return { photoError: errorText(failure) }
  }
}

export async function readSocialInfo(customerId: number, signal?: AbortSignal): Promise<SocialInfo> {
  const answer = recordOf(await customerApi.getCustomerSocialInfo(customerId, { signal }))
  const info = isRecord(answer.socialInfo) ? answer.socialInfo : answer
  return Object.fromEntries(socialKeys.map((key) => [key, String(info[key] ?? '')])) as SocialInfo
}
