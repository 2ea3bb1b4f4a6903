import { reactive, ref, shallowRef } from 'vue'
import { channelApi } from '@/api/channels'
import { useForm } from '@/components/resources/useForm'
import type { UnknownRecord } from '@/core/records'
import { useWrite } from '@/core/useWrite'
import { useChannelCreation } from './creation'
import { profileFields, profileOf } from './forms'

/** The first step of the kinds whose channel is there before it is connected. Whoever comes back to it renames it. */
export function useProfile(type: string) {
  const fields = profileFields[type] ?? []
  const form = useForm<UnknownRecord>(() => fields, {})
  const creating = useChannelCreation(type, (values) =>
    channelApi.createChannel({ type, ...profileOf(values) }),
  )
  const id = ref('')
  /** One that was only found after a lost answer could be a colleague's: it isn't renamed. */
  let isOwn = false
  const stored = shallowRef('')

  const writing = useWrite(async () => {
    await channelApi.updateChannelProfile({ id: Number(id.value), ...profileOf(form.values) })
    return true
  })
  const current = () => JSON.stringify(profileOf(form.values))

  /** Whether the channel is there, under the name that was typed. */
  async function save(body: HTMLElement | null): Promise<boolean> {
    if (!form.check(body)) return false
    const sent = current()
    if (stored.value === sent) return true
    if (isOwn) {
      if (!(await writing.run())) return false
    } else {
      const made = await creating.run({ ...form.values })
      if (!made) return false
      id.value = made.id
      isOwn = made.answer !== undefined
    }
    stored.value = sent
    return true
  }

  return reactive({
    fields,
    form,
    id,
    save,
    get busy() {
      return creating.busy || writing.busy
    },
    get error() {
      return creating.error || writing.error
    },
    get isChanged() {
      return form.isChanged && stored.value !== current()
    },
  })
}
