import { computed, reactive, shallowRef } from 'vue'
import { nativeKfApi } from '@/api/nativeKf'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { useWrite } from '@/core/useWrite'
import { type NativeKfConnection, parseNativeConnection } from '@/domain/channels/native'
import { commonText } from '@/i18n/firstTexts'
import { showToast } from '@/platform/prompts'
import { isSameCompany, type SetupForm, stateOf } from './rules'
import './texts'

/** The connection as stored on the server, the form for it, and the running write. Only one write runs at a time. */
export function useConnection() {
  const connection = shallowRef<NativeKfConnection>()
  const form = reactive<SetupForm>({ name: '', description: '', corpId: '', secret: '' })
  const state = computed(() => stateOf(connection.value))

  const scope = getIdentityScope()
  const assertSameUser = () => assertIdentityScope(scope)

  /** Takes over the connection from an answer of the server. */
  function accept(answer: unknown, id?: string): NativeKfConnection {
    assertSameUser()
    const known = parseNativeConnection(answer, id)
    // A colleague may have renamed the channel. Take over the new name unless the user has typed another one.
    for (const field of ['name', 'description'] as const)
      if (form[field] === connection.value?.[field]) form[field] = known[field]
    // The server has stored a company's ID, so clear the typed one. If they differ, a colleague has stored another
    // company: tell the user.
    if (known.maskedCorpId) {
      if (form.corpId && !isSameCompany(known.maskedCorpId, form.corpId.trim()))
        showToast(commonText('changedMeanwhile'), 5000)
      form.corpId = ''
    }
    return (connection.value = known)
  }

  const read = async ({ channelId: id }: { channelId: string }) =>
    accept(await nativeKfApi.getConnection(id), id)

  /** Runs a write. All failures show the same text. */
  const running = useWrite(
    async (work: () => Promise<unknown>) => {
      try {
        await work()
      } catch (error) {
        // Read the connection again: the server may have saved a part of the data, and the next write needs the newest
        // revision.
        if (connection.value) await read(connection.value).catch(() => undefined)
        throw new Error('mobile.wechatKfSetup.failed', { cause: error })
      }
      return true
    },
    { menu: 'channels', lateFailure: 'drop' },
  )

  return { connection, form, state, assertSameUser, accept, read, running }
}

export type Connection = ReturnType<typeof useConnection>
