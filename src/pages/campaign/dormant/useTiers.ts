import { computed, onScopeDispose, reactive, watch } from 'vue'
import { useLoad } from '@/core/useLoad'
import type { CampaignEditor } from '../editor/useEditor'
import { isWritten, type TierMessages } from '../model/dormant'
import type { CampaignMessage } from '../model/messages'
import { previewAudience } from './customers'
import { carryMessages, type DormantScheme, type DormantTier, listSchemes } from './scheme'

/**
 * Manages a campaign for customers who have been silent for a long time. A scheme divides these customers into tiers by
 * the length of their silence, and the campaign has its own messages for each tier.
 *
 * When a scheme is changed, the server gives its tiers new ids. The messages then have to be moved to the new ids:
 * otherwise they would reach no customer.
 */
export function useTiers(editor: CampaignEditor) {
  const schemes = useLoad(listSchemes)
  const scheme = computed(() => schemes.answer?.find(({ id }) => id === editor.form.dormantSchemeId))
  const tiers = computed(() => scheme.value?.tiers.filter(({ enabled }) => enabled) ?? [])
  /** Messages for tiers that the scheme no longer has. */
  const strays = computed(() =>
    editor.form.dormantTierMessages.filter(
      (one) => isWritten(one) && !tiers.value.some(({ id }) => id === one.tierId),
    ),
  )

  // ---- Choosing a scheme ----

  /**
   * The messages of schemes that were chosen before, newest first. They are used again if the user returns to such a
   * scheme.
   */
  let earlier: readonly TierMessages[] = []

  /**
   * Returns the changes to the form when the user or a colleague replaces the scheme `before` by `next`. If `next` is a
   * newer version of the same scheme, customers whom the user has removed stay removed.
   */
  function changeTo(next: DormantScheme, before?: DormantScheme) {
    const { dormantSchemeId, dormantTierMessages, removedCustomerIds } = editor.form
    earlier = [...dormantTierMessages, ...earlier]
    return {
      dormantSchemeId: next.id,
      dormantTierMessages: [
        ...carryMessages(dormantTierMessages, before, next, earlier),
        ...dormantTierMessages.filter(({ tierId }) => !tierId),
      ],
      removedCustomerIds: next.id === dormantSchemeId ? removedCustomerIds : [],
    }
  }
  /** The id of a scheme that was just saved. It is chosen once it is listed, unless the user chooses another one before. */
  let saved: number | undefined
  function choose(id?: number) {
    saved = undefined
    const next = schemes.answer?.find((one) => one.id === id)
    if (next && next !== scheme.value) editor.change(changeTo(next, scheme.value))
  }

  watch(
    () => schemes.answer,
    (answer, last) => {
      if (editor.readonly) return
      const first = answer?.find(({ status }) => status === 'enabled')
      if (first && !editor.form.dormantSchemeId) editor.settle(changeTo(first))
      const before = last?.find(({ id }) => id === editor.form.dormantSchemeId)
      if (before && scheme.value && scheme.value.currentVersion !== before.currentVersion)
        editor.change(changeTo(scheme.value, before))
      if (strays.value.some(({ tierId }) => tierId))
        editor.settle({
          dormantTierMessages: editor.form.dormantTierMessages.map((one) =>
            strays.value.includes(one) ? { ...one, tierId: 0 } : one,
          ),
        })
      choose(saved)
    },
  )

  /**
   * Reads the schemes again, and chooses the one that was just saved. Until then, the campaign can't be saved, because it
   * would go out with the previous scheme.
   */
  function takeSaved(id?: number) {
    saved = id
    return editor.during(schemes.load())
  }
  void editor.during(schemes.load())

  /**
   * Fails if a colleague has changed the scheme since it was read, or if it can't be read: the messages could go to
   * customers whom the user hasn't seen, or to nobody. Also fails if a scheme that was just saved hasn't been
   * chosen yet: the campaign would go out with the previous one.
   */
  async function check() {
    const known = scheme.value?.currentVersion
    const isOutdated = saved !== undefined
    await schemes.load()
    if (schemes.error) throw new Error(schemes.error)
    if (isOutdated || scheme.value?.currentVersion !== known) throw new Error('mobile.changedMeanwhile')
  }
  editor.checks.add(check)
  onScopeDispose(() => editor.checks.delete(check))

  // ---- The messages of a tier ----

  const messagesOf = ({ id }: DormantTier): CampaignMessage[] =>
    editor.form.dormantTierMessages.find(({ tierId }) => tierId === id)?.messages ?? []
  const writtenFor = (tier: DormantTier) => messagesOf(tier).filter(({ content }) => content.trim())

  function write({ id: tierId }: DormantTier, messages: CampaignMessage[], placed?: TierMessages) {
    const others = editor.form.dormantTierMessages.filter((one) => one.tierId !== tierId && one !== placed)
    editor.change({ dormantTierMessages: [...others, { tierId, messages }] })
  }
  /** Adds the messages of a tier that no longer exists to those of another tier, which the user has chosen. */
  function place(stray: TierMessages, tierId: number) {
    const tier = tiers.value.find(({ id }) => id === tierId)
    if (tier) write(tier, [...writtenFor(tier), ...stray.messages], stray)
  }

  // ---- How many customers each tier has ----

  const preview = useLoad((signal) =>
    previewAudience(editor.form, { tierId: 0, keyword: '', withExcluded: false, page: 1 }, signal),
  )
  watch(
    [
      () => editor.form.dormantSchemeId,
      () => scheme.value?.currentVersion,
      () => editor.form.removedCustomerIds,
    ],
    () => {
      if (scheme.value && editor.form.accountId) void preview.load()
    },
  )

  return reactive({
    schemes,
    scheme,
    tiers,
    strays,
    choose,
    takeSaved,
    messagesOf,
    writtenFor,
    write,
    place,
    preview,
  })
}
