import { computed, reactive, ref } from 'vue'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { ensureUserIdentity } from '@/core/userIdentity'
import { useWrite } from '@/core/useWrite'
import { createExpertBot, hasPendingExpertCreation } from '@/domain/experts/creation'
import type { IndustryTemplate } from '@/domain/experts/template'
import { resourceDetailUrl } from '@/domain/resources/routes'
import { translate } from '@/i18n/translate'
import { onPageShow, openPage, useInFront } from '@/platform/pages'

/** Making a bot from an expert, and going on with it after a lost answer or another visit. */
export function useExpertCreation() {
  const isInFront = useInFront()
  /** What the phone remembers: a bot that was begun, or something that nobody can read. */
  const kept = ref<'nothing' | 'pending' | 'unreadable'>('nothing')

  function look() {
    try {
      kept.value = hasPendingExpertCreation() ? 'pending' : 'nothing'
    } catch {
      kept.value = 'unreadable'
    }
  }
  onPageShow(async () => {
    // Without a known user, `look` finds nothing.
    await ensureUserIdentity().catch(() => undefined)
    if (creating.busy) return
    // Another page may have completed it meanwhile.
    creating.error = ''
    look()
  })

  const creating = useWrite(
    async (template?: IndustryTemplate) => {
      const scope = getIdentityScope()
      const id = await createExpertBot(template, () => {
        assertIdentityScope(scope)
        if (!isInFront()) throw new Error('mobile.cancelled')
      })
      return { id }
    },
    { menu: 'bots', lateFailure: 'drop' },
  )

  /** The new bot's editor is on its way. Another tap would make another bot. */
  const isOpening = ref(false)

  /** Without a template it goes on with what was begun. Then the new bot's editor opens. */
  async function create(template?: IndustryTemplate): Promise<void> {
    const made = await creating.run(template)
    look()
    if (!made || !isInFront()) return
    isOpening.value = true
    await openPage(`${resourceDetailUrl('bots', made.id)}&step=0`).finally(() => (isOpening.value = false))
  }

  const texts = {
    nothing: '',
    pending: 'mobile.expertUncertain',
    unreadable: 'mobile.expertRestoreFailed',
  }
  return reactive({
    busy: computed(() => creating.busy || isOpening.value),
    canBegin: computed(() => !creating.busy && !isOpening.value && kept.value === 'nothing'),
    canResume: computed(() => kept.value === 'pending'),
    notice: computed(() => creating.error || translate(texts[kept.value])),
    create,
  })
}
