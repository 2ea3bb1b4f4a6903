import { computed, reactive, shallowRef } from 'vue'
import { nativeKfApi } from '@/api/nativeKf'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { useWrite } from '@/core/useWrite'
import { type NativeKfConnection, parseNativeConnection } from '@/domain/channels/native'
import { translate } from '@/i18n/translate'
import { showToast } from '@/platform/prompts'
import { isSameCompany, type SetupForm, stateOf } from './rules'

/** The connection as the server knows it, what is typed for it, and the one thing at a time that is done to it. */
export function useConnection() {
  const connection = shallowRef<NativeKfConnection>()
  const form = reactive<SetupForm>({ name: '', description: '', corpId: '', secret: '' })
  const state = computed(() => stateOf(connection.value))

  const scope = getIdentityScope()
  const assertSameUser = () => assertIdentityScope(scope)

  /** Takes over what the server says of the connection. */
  function accept(answer: unknown, id?: string): NativeKfConnection {
    assertSameUser()
    const known = parseNativeConnection(answer, id)
    // A colleague may have renamed it. What was typed here stays.
    for (const field of ['name', 'description'] as const)
      if (form[field] === connection.value?.[field]) form[field] = known[field]
    // Also when the answer to its write was lost. A colleague may have been quicker with another company.
    if (known.maskedCorpId) {
      if (form.corpId && !isSameCompany(known.maskedCorpId, form.corpId.trim()))
        showToast(translate('mobile.changedMeanwhile'), 5000)
      form.corpId = ''
    }
    return (connection.value = known)
  }

  const read = async ({ channelId: id }: { channelId: string }) =>
    accept(await nativeKfApi.getConnection(id), id)

  /** Whatever goes wrong is told in the same words. */
  const running = useWrite(
    async (work: () => Promise<unknown>) => {
      try {
        await work()
      } catch (error) {
        // What was saved all the same isn't sent again. The next write names the newest revision, be it a colleague's, and
        // the state tells whether the server has found the secret wrong.
        if (connection.value) await read(connection.value).catch(() => undefined)
        throw new Error('mobile.wechatKfSetup.failed', { cause: error })
      }
      return true
    },
    { menu: 'channel', lateFailure: 'drop' },
  )

  return { connection, form, state, assertSameUser, accept, read, running }
}

export type Connection = ReturnType<typeof useConnection>
