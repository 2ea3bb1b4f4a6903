import { marketingApi } from '@/api/marketing'
import { isRecord, type UnknownRecord } from '@/core/records'
import { isUnconfirmed, useWrite } from '@/core/useWrite'
import { listCampaigns } from '@/domain/campaigns/list'
import { campaignStatus } from '@/domain/campaigns/status'
import { translateErrorKey } from '@/i18n/errors'
import { translate } from '@/i18n/translate'
import { useInFront } from '@/platform/pages'
import { confirm, DismissedError } from '@/platform/prompts'
import { mayBeEdited } from '../detail/actions'
import type { CampaignEditor } from '../editor/useEditor'
import { CampaignFieldError } from '../model/checks'
import { campaignToForm } from '../model/form'
import { buildCampaignPayload } from '../model/payload'
import { needsRiskConsent } from '../model/sender'
import { readCampaign } from './readCampaign'
import './texts'

/** What is looked for every few minutes begins whenever it is saved. */
const contentOf = (body: UnknownRecord) =>
  JSON.stringify(body.periodType === 'minute' ? { ...body, scheduledTime: '' } : body)

const isAlike = (one: UnknownRecord, other: UnknownRecord) =>
  JSON.stringify(campaignToForm(one)) === JSON.stringify(campaignToForm(other))

/**
 * Stores the campaign that the editor holds. What it sends can't be taken back: so it never sends twice, and asks before
 * it sends at once.
 */
export function useSaving(editor: CampaignEditor) {
  const isInFront = useInFront()
  /** The campaign that is written; none until a new one is known to exist. */
  let id = String(editor.record.id ?? '')
  /** The user knows that the stored campaign isn't the one that he opened. Told again and again, he could never save. */
  let isWarned = false
  /** What went out without a clear answer. The server may take longer over it than anybody waits. */
  let unanswered: UnknownRecord | undefined

  const saving = useWrite(
    async (body: UnknownRecord) => {
      if (await findLost(body)) return true
      await checkName(String(body.name))
      await checkChanges()
      if (body.triggerType === 'immediate') await askToSend()
      // Whoever has left the page meanwhile hasn't agreed to anything.
      if (!isInFront()) throw new DismissedError()
      unanswered = body
      try {
        await (id ? marketingApi.updateCampaign(id, body) : marketingApi.createCampaign(body))
      } catch (failure) {
        if (!isUnconfirmed(failure)) unanswered = undefined
        throw failure
      }
      return true
    },
    { menu: 'marketing', findLost },
  )

  async function checkName(name: string) {
    const answer = await marketingApi.checkCampaignName(name, id ? { excludeId: id } : {})
    if (!isRecord(answer) || answer.available !== false) return
    // It seems to be this very campaign that has it, though nobody can find it yet.
    if (name === unanswered?.name) throw new Error('mobile.writeUnconfirmed')
    editor.problem = new CampaignFieldError('name', 'mobile.camp.duplicateName')
    throw new DismissedError()
  }

  /** A colleague's corrections aren't undone, and what he stopped doesn't go on, before the user has heard of it. */
  async function checkChanges() {
    // What has changed since a lost answer is most likely that which was sent.
    if (!editor.record.id || unanswered) return
    const now = await readCampaign(id)
    const isUnchanged = campaignStatus(editor.record) === campaignStatus(now) && isAlike(editor.record, now)
    if (mayBeEdited(now) && (isUnchanged || isWarned)) return
    isWarned = true
    throw new Error(translateErrorKey('errors.request.conflict'))
  }

  async function askToSend() {
    const isAgreed =
      isInFront() &&
      (await confirm({
        title: translate('mobile.confirm'),
        content: translate('mobile.camp.immediateConfirm'),
        confirmText: translate('mobile.confirm'),
        cancelText: translate('mobile.cancel'),
      }))
    if (!isAgreed) throw new DismissedError()
  }

  /** Nobody else has the name, but a colleague may have taken it since: then the campaign holds something else. */
  async function findLost(body: UnknownRecord): Promise<true | undefined> {
    if (!unanswered) return undefined
    const { name, triggerType } = unanswered
    if (id) {
      // To store the same again does no harm, but to send it does.
      if (triggerType !== 'immediate') return undefined
      const now = await readCampaign(id)
      if (campaignStatus(now) === campaignStatus(editor.record)) return undefined
    } else {
      const { list } = await listCampaigns({ name: String(name) })
      const found = list.find((one) => one.name === name)
      if (!found || !isAlike(await readCampaign(String(found.id)), unanswered)) return undefined
      id = String(found.id)
    }
    // What was changed since then belongs into the same campaign.
    return contentOf(body) === contentOf(unanswered) ? true : undefined
  }

  /** Gives true once the campaign is stored. What keeps it from that stands in `editor.problem` or `saving.error`. */
  async function save(): Promise<true | undefined> {
    if (editor.isWorking || saving.busy) return undefined
    const { form, sender, record, greetings } = editor
    editor.problem = undefined
    try {
      const body = buildCampaignPayload(form, sender, record, greetings)
      if (form.kind === 'normal' && form.messageMode === 'template' && !editor.isTemplateApproved)
        throw new CampaignFieldError('templateConfig', 'mobile.required')
      if (needsRiskConsent(sender.type) && !editor.riskAccepted)
        throw new CampaignFieldError('riskAccepted', 'mobile.camp.pc.marketing.add.risk_confirm.agreement')
      editor.disabled = true
      const isStored = await saving.run(body)
      // Once it is stored, the page only waits to go.
      editor.disabled = Boolean(isStored)
      return isStored
    } catch (failure) {
      if (!(failure instanceof CampaignFieldError)) throw failure
      editor.problem = failure
      return undefined
    }
  }
  return { saving, save }
}
