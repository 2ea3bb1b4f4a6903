import { computed, reactive, ref, watch } from 'vue'
import { forgetSeenErrors } from '@/core/forgetSeenErrors'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { sessionStore } from '@/core/session'
import { ensureUserIdentity } from '@/core/userIdentity'
import { useWrite } from '@/core/useWrite'
import { resourceDetailUrl } from '@/domain/resources/routes'
import { translate } from '@/i18n/translate'
import { onPageShow, openPage, useInFront } from '@/platform/pages'
import { createExpertBot, hasPendingExpertCreation } from './creation'
import type { IndustryTemplate } from './template'

/**
 * Creates a bot from an expert, which is a template for bots. If the outcome is unknown, the user can continue later,
 * even after leaving the page.
 */
export function useExpertCreation() {
  const isInFront = useInFront()
  /** Whether the phone has stored an unfinished creation, and whether that can be read. */
  const kept = ref<'nothing' | 'pending' | 'unreadable'>('nothing')

  function look() {
    try {
      kept.value = hasPendingExpertCreation() ? 'pending' : 'nothing'
    } catch {
      kept.value = 'unreadable'
    }
  }
  // The phone stores an unfinished creation for one user. So `look` can find it only when the user is known. That may be
  // only after a retry.
  onPageShow(async () => {
    await ensureUserIdentity().catch(() => undefined)
    if (!creating.busy) look()
  })
  watch(
    () => sessionStore.user?.tenantId,
    (tenant) => tenant && look(),
  )
  forgetSeenErrors(() => (creating.error = ''))

  const creating = useWrite(
    async (template?: IndustryTemplate) => {
      const scope = getIdentityScope()
      const id = await createExpertBot(template, () => {
        assertIdentityScope(scope)
        if (!isInFront()) throw new Error('mobile.cancelled')
      })
      return { id }
    },
    { menu: 'bots' },
  )

  /**
   * Whether the editor of the new bot is opening. The button is disabled meanwhile, because a second tap would create
   * another bot.
   */
  const isOpening = ref(false)

  /** Creates a bot and opens its editor. Without a template, continues the unfinished creation. */
  async function create(template?: IndustryTemplate): Promise<void> {
    const made = await creating.run(template)
    look()
    if (!made?.id || !isInFront()) return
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
