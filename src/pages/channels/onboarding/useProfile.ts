import { reactive, ref, shallowRef } from 'vue'
import { channelApi } from '@/api/channels'
import { useForm } from '@/components/forms/useForm'
import { isSame, type UnknownRecord } from '@/core/records'
import { profileFields, profileOf } from './forms'
import { useChannelCreation } from './useChannelCreation'

/** The first step of adding a channel, for the types of channels that are created before they are connected. */
export function useProfile(type: string) {
  const fields = profileFields[type] ?? []
  const form = useForm<UnknownRecord>(() => fields, {})
  const creating = useChannelCreation(type, (values) =>
    channelApi.createChannel({ type, ...profileOf(values) }),
  )
  const id = ref('')
  const stored = shallowRef<UnknownRecord>()

  /**
   * Creates the channel. If the user has come back to this step, saves the changed name and description instead.
   * Returns false if the form is invalid or the request has failed.
   */
  async function save(body: HTMLElement | null): Promise<boolean> {
    if (!form.check(body)) return false
    const sent = profileOf(form.values)
    const made = await creating.run({ ...form.values })
    if (!made) return false
    id.value = made.id
    stored.value = sent
    return true
  }

  return reactive({
    fields,
    form,
    id,
    save,
    get busy() {
      return creating.busy
    },
    get error() {
      return creating.error
    },
    get isChanged() {
      return form.isChanged && !isSame(stored.value, profileOf(form.values))
    },
  })
}
