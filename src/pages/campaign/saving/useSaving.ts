import { onScopeDispose, ref, watch } from 'vue'
import { marketingApi } from '@/api/marketing'
import { payloadOf } from '@/core/answers'
import { isSame, type UnknownRecord } from '@/core/records'
import { isUnconfirmed } from '@/core/requestError'
import { useWrite } from '@/core/useWrite'
import { readMoment } from '@/domain/calendar/dateTime'
import { listCampaigns } from '@/domain/campaigns/list'
import type { Campaign } from '@/domain/campaigns/record'
import { campaignStatusLabel } from '@/domain/campaigns/status'
import { commonText } from '@/i18n/firstTexts'
import { translate } from '@/i18n/translate'
import { useInFront } from '@/platform/pages'
import { confirm, DismissedError } from '@/platform/prompts'
import { mayBeEdited } from '../detail/actions'
import type { CampaignEditor } from '../editor/useEditor'
import { loadCampaign } from '../loadCampaign'
import { isForAll } from '../model/audience'
import { CampaignFieldError } from '../model/checks'
import { buildCampaignPayload, contentOf } from '../model/payload'
import { sectionsOf } from '../model/sections'
import { needsRiskConsent } from '../model/sender'
import '../plan/texts'
import './texts'

const isHalted = ({ status }: Campaign) => ['paused', 'stopped'].includes(status)
const isAlike = (one: UnknownRecord, other: UnknownRecord) => isSame(contentOf(one), contentOf(other))

/**
 * Saves the campaign in the editor. Sent messages can't be taken back, so this function
 * - never sends a campaign twice, even if a response was lost;
 * - asks the user before it sends messages at once, or restarts a paused or stopped campaign;
 * - doesn't save if a colleague has changed, paused or stopped the campaign meanwhile: the editor then shows the
 *   newest version.
 */
export function useSaving(editor: CampaignEditor) {
  const isInFront = useInFront()
  let isGone = false
  onScopeDispose(() => (isGone = true))
  /** Whether the user is still in the editor. If not, don't ask the user anything, and don't save. */
  const isOpen = () => !isGone && isInFront()

  /** The campaign's id; empty until a new campaign is known to exist. */
  let id = editor.campaign?.id ?? ''
  /** The body of the most recent request whose result is unknown. The server may still be working on it. */
  let unanswered: UnknownRecord | undefined
  /** Whether a request to save is in progress. It can't be cancelled any more. */
  const isSending = ref(false)

  const saving = useWrite(
    async (body: UnknownRecord) => {
      if (isStored(await readNewest(), body)) return true
      await checkName(body.name)
      const question = findQuestion(body)
      if (question) await ask(question)
      for (const check of editor.checks) await check()
      // While the user was deciding, a colleague may have stopped the campaign, or an earlier request may have been
      // carried out.
      if (question && isStored(await readNewest(), body)) return true
      if (!isOpen()) throw new DismissedError()
      const before = unanswered
      unanswered = body
      isSending.value = true
      try {
        await (id ? marketingApi.updateCampaign(id, body) : marketingApi.createCampaign(body))
      } catch (failure) {
        // The server has refused this request. The reason may be that an earlier request has created a campaign with
        // this name, so keep looking for the result of the earlier request.
        if (!isUnconfirmed(failure)) unanswered = before
        else if (isStored(await readNewest().catch(() => undefined), body)) return true
        throw failure
      } finally {
        isSending.value = false
      }
      return true
    },
    {
      menu: 'marketing',
      unconfirmedText: 'mobile.writeUnconfirmed',
      about: () => editor.form.name,
      record: () => ['campaign', id],
    },
  )

  // The server may have refused the previous account. But if the campaign may have been sent, keep the error.
  watch(
    () => editor.sender.id,
    () => {
      if (!unanswered) saving.error = ''
    },
  )

  const isTaken = async (name: unknown) => {
    const answer = await marketingApi.checkCampaignName(String(name), id ? { excludeId: id } : {})
    return payloadOf(answer).available === false
  }
  async function checkName(name: unknown) {
    // An earlier request to create the campaign got no answer, and the name in that request is taken now. So it has
    // probably created the campaign, although the server's list doesn't show the campaign yet. Don't create it again:
    // its messages would be sent twice.
    if (unanswered && !id && (await isTaken(unanswered.name))) throw new Error('mobile.writeUnconfirmed')
    if (!(await isTaken(name))) return
    editor.problem = new CampaignFieldError('name', 'mobile.camp.duplicateName')
    throw new DismissedError()
  }

  /** The key of the question that the user has to confirm before saving; empty if there is none. */
  function findQuestion({ triggerType, scheduledTime }: UnknownRecord): string {
    const { campaign, form } = editor
    if (triggerType === 'immediate') {
      const isToAll = sectionsOf(form.kind).includes('audience') && isForAll(form)
      return isToAll ? 'mobile.camp.everybodyConfirm' : 'mobile.camp.immediateConfirm'
    }
    // If the user has chosen a new time, don't ask: they know when the campaign will be sent. But a campaign that
    // repeats needs a new time whenever it is changed, so ask anyway.
    const hasNewTime =
      scheduledTime && String(readMoment(scheduledTime)) !== String(readMoment(campaign?.raw.scheduledTime))
    return campaign && isHalted(campaign) && (form.isRecurring || !hasNewTime)
      ? 'mobile.camp.restartConfirm'
      : ''
  }

  async function ask(question: string) {
    const isAgreed =
      isOpen() &&
      (await confirm({
        title: commonText('confirm'),
        content: translate(question, { name: editor.sender.name }),
        confirmText: commonText('confirm'),
      }))
    if (!isAgreed) throw new DismissedError()
  }

  /**
   * Reads the campaign as it is stored now. If it is unknown whether a new campaign was created, looks for it by its
   * name.
   */
  async function readNewest(): Promise<Campaign | undefined> {
    if (id) return loadCampaign(id)
    if (!unanswered) return undefined
    const { name } = unanswered
    const { list } = await listCampaigns({ name: String(name) })
    const found = list.find((one) => one.name === name)
    if (!found) return undefined
    const campaign = await loadCampaign(found.id)
    // If the content differs from what the user has sent, the campaign can be a colleague's. Then don't use it:
    // `checkName` will tell the user that the name is taken.
    if (!isAlike(campaign.raw, unanswered)) return undefined
    id = found.id
    return campaign
  }

  /**
   * Whether an earlier request has already stored all of `body`. Throws an error if a colleague has changed or stopped
   * the campaign meanwhile. The editor then continues with the colleague's version. The user can save again, unless the
   * campaign can't be edited any more.
   */
  function isStored(now: Campaign | undefined, body: UnknownRecord): boolean {
    if (!now) return false
    const { status, raw } = now
    const known = editor.campaign
    const isSameStatus = status === (known?.status ?? 'pending')
    const isUntouched = isSameStatus && known && isAlike(raw, known.raw)
    // Saving never pauses or stops a campaign, so a colleague must have done it.
    const isHaltedSince = !isSameStatus && isHalted(now)
    const isOwn = !isUntouched && !isHaltedSince && unanswered && isAlike(raw, unanswered)
    if (isOwn && isAlike(body, unanswered!)) return true
    const isEditable = mayBeEdited(now)
    if (isEditable && (isUntouched || isOwn)) return false
    unanswered = undefined
    editor.follow(now)
    if (isEditable && isSameStatus) throw new Error('mobile.camp.changedMeanwhile')
    const text = isEditable ? 'mobile.camp.statusChanged' : 'mobile.camp.notEditable'
    throw new Error(translate(text, { status: campaignStatusLabel(now) }))
  }

  /** Returns true if the campaign was saved. If that failed, the reason is in `editor.problem` or `saving.error`. */
  async function save(): Promise<true | undefined> {
    if (editor.isWorking || saving.busy) return undefined
    const { form, sender, campaign, greetings } = editor
    editor.problem = undefined
    try {
      const body = buildCampaignPayload(form, sender, campaign?.raw, greetings)
      if (form.kind === 'normal' && form.messageMode === 'template' && !editor.isTemplateApproved)
        throw new CampaignFieldError('templateConfig', 'mobile.required')
      if (needsRiskConsent(sender.type) && !editor.riskAccepted)
        throw new CampaignFieldError('riskAccepted', 'mobile.camp.pc.marketing.add.risk_confirm.agreement')
      editor.disabled = true
      const isStored = await saving.run(body)
      // After saving, the editor stays disabled until the page closes.
      editor.disabled = Boolean(isStored)
      return isStored
    } catch (failure) {
      if (!(failure instanceof CampaignFieldError)) throw failure
      editor.problem = failure
      return undefined
    }
  }
  return { saving, isSending, save }
}
