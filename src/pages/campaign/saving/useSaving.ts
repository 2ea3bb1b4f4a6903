import { onScopeDispose, ref } from 'vue'
import { marketingApi } from '@/api/marketing'
import { isRecord, isSame, type UnknownRecord } from '@/core/records'
import { isUnconfirmed, useWrite } from '@/core/useWrite'
import { listCampaigns } from '@/domain/campaigns/list'
import type { Campaign } from '@/domain/campaigns/record'
import { campaignStatusLabel } from '@/domain/campaigns/status'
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
import './texts'

const isHalted = ({ status }: Campaign) => ['paused', 'stopped'].includes(status)
const isAlike = (one: UnknownRecord, other: UnknownRecord) => isSame(contentOf(one), contentOf(other))

/**
 * Stores the campaign that the editor holds. What it sends can't be taken back: so it never sends twice, asks before it
 * sends at once or starts again, and starts nothing that a colleague has stopped.
 */
export function useSaving(editor: CampaignEditor) {
  const isInFront = useInFront()
  let isGone = false
  onScopeDispose(() => (isGone = true))
  /** Nothing is asked, or sent, for a user who has left the editor meanwhile. */
  const isOpen = () => !isGone && isInFront()

  /** The campaign that is written; none until a new one is known to exist. */
  let id = editor.campaign?.id ?? ''
  /** What went out without a clear answer. The server may take longer over it than anybody waits. */
  let unanswered: UnknownRecord | undefined
  /** From here on nothing can be called back. */
  const isSending = ref(false)

  const saving = useWrite(
    async (body: UnknownRecord) => {
      if (isStored(await readNewest(), body)) return true
      await checkName(body.name)
      const question = findQuestion(body)
      if (question) await ask(question)
      for (const check of editor.checks) await check()
      // While the question stood there, a colleague may have stopped the campaign, or the try before have arrived.
      if (question && isStored(await readNewest(), body)) return true
      if (!isOpen()) throw new DismissedError()
      const before = unanswered
      unanswered = body
      isSending.value = true
      try {
        await (id ? marketingApi.updateCampaign(id, body) : marketingApi.createCampaign(body))
      } catch (failure) {
        // The try before may have taken the name, and be the reason.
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

  const isTaken = async (name: unknown) => {
    const answer = await marketingApi.checkCampaignName(String(name), id ? { excludeId: id } : {})
    return isRecord(answer) && answer.available === false
  }
  async function checkName(name: unknown) {
    // It seems to have been made, though the server doesn't list it yet. Under another name it would be sent twice.
    if (unanswered && !id && (await isTaken(unanswered.name))) throw new Error('mobile.writeUnconfirmed')
    if (!(await isTaken(name))) return
    editor.problem = new CampaignFieldError('name', 'mobile.camp.duplicateName')
    throw new DismissedError()
  }

  /** What the user has to agree to before it is stored; empty for nothing. */
  function findQuestion({ triggerType, scheduledTime }: UnknownRecord): string {
    const { campaign, form } = editor
    if (triggerType === 'immediate') {
      const isToAll = sectionsOf(form.kind).includes('audience') && isForAll(form)
      return isToAll ? 'mobile.camp.everybodyConfirm' : 'mobile.camp.immediateConfirm'
    }
    // A user who has chosen a new time knows that it is sent then.
    const hasNewTime = scheduledTime && scheduledTime !== campaign?.raw.scheduledTime
    return campaign && isHalted(campaign) && !hasNewTime ? 'mobile.camp.restartConfirm' : ''
  }

  async function ask(question: string) {
    const isAgreed =
      isOpen() &&
      (await confirm({
        title: translate('mobile.confirm'),
        content: translate(question, { name: editor.sender.name }),
        confirmText: translate('mobile.confirm'),
      }))
    if (!isAgreed) throw new DismissedError()
  }

  /** The campaign as it is stored. A new one that was sent before is known by its name. */
  async function readNewest(): Promise<Campaign | undefined> {
    if (id) return loadCampaign(id)
    if (!unanswered) return undefined
    const { name } = unanswered
    const { list } = await listCampaigns({ name: String(name) })
    const found = list.find((one) => one.name === name)
    if (!found) return undefined
    const campaign = await loadCampaign(found.id)
    // Nobody can tell whether it is a colleague's, so `checkName` lets nothing be sent under another name.
    if (!isAlike(campaign.raw, unanswered)) return undefined
    id = found.id
    return campaign
  }

  /**
   * Whether an earlier try has stored all of it. Fails when a colleague has changed or stopped the campaign since: then
   * the editor goes on with what is stored now, and whoever confirms once more knows of it.
   */
  function isStored(now: Campaign | undefined, body: UnknownRecord): boolean {
    if (!now) return false
    const { status, raw } = now
    const known = editor.campaign
    const isSameStatus = status === (known?.status ?? 'pending')
    const isUntouched = isSameStatus && known && isAlike(raw, known.raw)
    // Nobody but a colleague has paused or stopped it.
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

  /** Gives true once the campaign is stored. What keeps it from that stands in `editor.problem` or `saving.error`. */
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
      // Stays disabled once it is stored, until the page goes.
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
