import { reactive, ref, shallowRef } from 'vue'
import { channelApi } from '@/api/channels'
import { useForm } from '@/components/resources/useForm'
import { useWrite } from '@/core/useWrite'
import { useCreation } from './creation'
import { profileFields, profileOf } from './forms'

/** The first step of the kinds whose channel is there before it is connected. Whoever comes back to it renames it. */
export function useProfile(type: string) {
  const fields = profileFields[type] ?? []
  const blank = {}
  const form = useForm(
    () => fields,
    () => blank,
  )
  const { creating } = useCreation(type, (values) => channelApi.createChannel({ type, ...profileOf(values) }))
  const id = ref('')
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
    if (!id.value) id.value = (await creating.run(form.values))?.id ?? ''
    else if (stored.value !== sent && !(await writing.run())) return false
    if (id.value) stored.value = sent
    return Boolean(id.value)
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
