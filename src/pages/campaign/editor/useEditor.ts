import { computed, markRaw, reactive, ref, shallowRef } from 'vue'
import { type Campaign, noSender, type Sender } from '@/domain/campaigns/record'
import { translate } from '@/i18n/translate'
import type { GreetingTemplate } from '../greetings/greetingTemplate'
import { layChanges } from '../model/changes'
import { type CampaignForm, campaignToForm } from '../model/form'
import type { CampaignFieldError } from '../model/checks'

/** The campaign that is being written, as all sections of the editor see and change it. */
export type CampaignEditor = ReturnType<typeof useEditor>

/** What counts as a change. The drafts of greetings that aren't chosen don't. */
const contentOf = ({ drafts, ...form }: CampaignForm) =>
  JSON.stringify([form, form.selectedVersions.map((version) => drafts[version])])

/** Without a stored campaign, a new one begins. */
export function useEditor(opened?: Campaign, { kind = '', readonly = false } = {}) {
  const campaign = shallowRef(opened)
  const start = (): CampaignForm => ({ ...campaignToForm(campaign.value?.raw), ...(kind && { kind }) })
  const form = shallowRef(start())
  /** The form without the user's changes. */
  const untouched = shallowRef(form.value)
  const sender = shallowRef(opened?.sender ?? noSender)
  /** The account whose customers were chosen. */
  let senderBefore = sender.value
  const riskAccepted = ref(false)
  /** The chosen template is among those that the account may send now. */
  const isTemplateApproved = ref(false)
  const problem = shallowRef<CampaignFieldError>()
  const isHomeless = ref(false)
  /** How many uploads and loads are under way. Saving waits for them. */
  const works = ref(0)
  /** A part of the sections' keys: when it rises, they are built anew. */
  const generation = ref(0)

  /** Lays changed fields on the form as it is now. */
  function change(fields: Partial<CampaignForm>) {
    if ('kind' in fields) riskAccepted.value = false
    form.value = { ...form.value, ...fields }
    problem.value = undefined
  }

  /** The form for `v-model`. */
  const fields = new Proxy({} as CampaignForm, {
    get: (_, name) => Reflect.get(form.value, name) as unknown,
    set: (_, name, value) => {
      change({ [name]: value as unknown })
      return true
    },
  })

  /** Changes fields without a question about unsaved changes: for what the app fills in by itself. */
  function settle(fields: Partial<CampaignForm>) {
    const before = form.value
    change(fields)
    untouched.value = layChanges(form.value, before, untouched.value)
  }

  function chooseSender(chosen: Sender) {
    sender.value = chosen
    settle({ accountId: chosen.id })
  }

  /**
   * Goes on with the chosen account. Another one than before has other customers, and other templates. The same one
   * changes nothing, whatever was looked at meanwhile.
   */
  function confirmSender() {
    const chosen = sender.value
    if (chosen.id === senderBefore.id) return
    senderBefore = chosen
    riskAccepted.value = false
    const { templateConfig, messageMode } = start()
    const { audienceMode, filterRule } = form.value
    settle({
      // Whoever wrote to a few doesn't mean everybody now.
      audienceMode: filterRule?.conditions?.length ? 'selected' : audienceMode,
      customerIds: [],
      targetGroupIds: [],
      filterRule: undefined,
      templateConfig,
      ...(chosen.type !== 'ali_whatsapp' && { messageMode }),
    })
  }

  function reset() {
    const { accountId, kind: present } = form.value
    form.value = campaign.value ? start() : { ...start(), accountId, kind: present }
    untouched.value = form.value
    riskAccepted.value = false
    problem.value = undefined
    generation.value++
  }

  /** Goes on with the campaign as a colleague has left it. What was changed here stays changed. */
  function follow(newest: Campaign) {
    const before = untouched.value
    campaign.value = newest
    untouched.value = start()
    form.value = layChanges(form.value, before, untouched.value)
    generation.value++
  }

  /** Keeps the campaign from being saved until the work has ended. */
  async function during<Result>(work: Promise<Result>): Promise<Result> {
    works.value++
    try {
      return await work
    } finally {
      works.value--
    }
  }

  return reactive({
    /** As stored; none for a new one. */
    campaign: computed(() => campaign.value),
    form: computed(() => form.value),
    fields: markRaw(fields),
    sender: computed(() => sender.value),
    isChanged: computed(() => contentOf(form.value) !== contentOf(untouched.value)),
    riskAccepted: computed(() => riskAccepted.value),
    acceptRisk: (isAccepted: boolean) => {
      riskAccepted.value = isAccepted
      problem.value = undefined
    },
    isTemplateApproved: computed(() => isTemplateApproved.value),
    approveTemplate: (isApproved: boolean) => (isTemplateApproved.value = isApproved),
    problem,
    /** No section shows `problem`, so the footer does. */
    isHomeless,
    /** A section that loaded late shows it after all. */
    findHome: () => (isHomeless.value = false),
    /** What a daily greeting may choose from; none before they have been read. */
    greetings: shallowRef<readonly GreetingTemplate[]>([]),
    isWorking: computed(() => works.value > 0),
    /** The plan is only looked at. */
    readonly,
    /** Nothing can be changed: the plan is only looked at, or it is being saved. */
    disabled: ref(readonly),
    generation,
    /** What the sections look up right before the campaign is stored. They fail with what keeps it from that. */
    checks: markRaw(new Set<() => Promise<void>>()),
    change,
    settle,
    chooseSender,
    confirmSender,
    reset,
    follow,
    during,
    /** The text of what is wrong with a field. */
    errorOf: (...fields: string[]) =>
      problem.value && fields.includes(problem.value.field) ? translate(problem.value.key) : '',
  })
}
