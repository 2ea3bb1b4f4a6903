import { computed, markRaw, reactive, ref, shallowRef } from 'vue'
import { type Campaign, noSender, type Sender } from '@/domain/campaigns/record'
import { translate } from '@/i18n/translate'
import type { Candidate } from '../audience/candidates'
import type { GreetingTemplate } from '../greetings/greetingTemplate'
import { layChanges } from '../model/changes'
import type { CampaignFieldError } from '../model/checks'
import { type CampaignForm, campaignToForm } from '../model/form'

/** The state of the editor, which all its sections read and change. */
export type CampaignEditor = ReturnType<typeof useEditor>

/**
 * The form as text, to find out whether the user has changed it. Leaves out texts for greeting templates that aren't
 * chosen.
 */
const contentOf = ({ drafts, ...form }: CampaignForm) =>
  JSON.stringify([form, form.selectedVersions.map((version) => drafts[version])])

/**
 * An object for `v-model`: reading a field returns its newest value, and assigning one calls `change`. It is in a ref,
 * because `reactive` would wrap it otherwise.
 */
const fieldsOf = <Fields extends object>(read: () => Fields, change: (part: Partial<Fields>) => void) =>
  shallowRef(
    new Proxy({} as Fields, {
      get: (_, name) => Reflect.get(read(), name) as unknown,
      set: (_, name, value) => {
        change({ [name]: value as unknown } as Partial<Fields>)
        return true
      },
    }),
  )

/** Creates the state for editing the campaign `opened`. If `opened` is undefined, the editor creates a new campaign. */
export function useEditor(opened?: Campaign, { kind = '', readonly = false } = {}) {
  const campaign = shallowRef(opened)
  const start = (): CampaignForm => ({ ...campaignToForm(campaign.value?.raw), ...(kind && { kind }) })
  const form = shallowRef(start())
  /** The form without the user's changes. */
  const untouched = shallowRef(form.value)
  const sender = shallowRef(opened?.sender ?? noSender)
  /** The account that the user confirmed most recently. The chosen customers belong to this account. */
  let senderBefore = sender.value
  const riskAccepted = ref(false)
  /** Whether the account can send the chosen template now. */
  const isTemplateApproved = ref(false)
  const problem = shallowRef<CampaignFieldError>()
  /** The number of uploads and requests that are running. The user can't save until all have ended. */
  const works = ref(0)
  /**
   * A part of the `key` of each section. If this number changes, Vue creates the sections again, so that they start
   * with the new form.
   */
  const generation = ref(0)
  /**
   * What the user has opened, searched and chosen, but isn't a part of the campaign. Kept here, because the sections are
   * created again when the user comes back from choosing another account.
   */
  const view = reactive({
    accountSearch: '',
    accountOffer: 'available',
    /** Whether the list of marketing tools is open. */
    areToolsShown: false,
    /**
     * For daily greetings: the chosen templates of the other content type. They are chosen again when the user switches
     * back to that type.
     */
    otherVersions: [] as string[],
    /** All customers and groups that were loaded for the choice of the audience, by kind and id. */
    candidates: new Map<string, Candidate>(),
  })

  function change(fields: Partial<CampaignForm>) {
    if ('kind' in fields) riskAccepted.value = false
    form.value = { ...form.value, ...fields }
    problem.value = undefined
  }

  /**
   * Changes fields without counting this as an unsaved change. Used for values that the app sets by itself, and for
   * the choice of the account.
   */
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
   * Continues with the chosen account. If it isn't the account that the user confirmed before, removes the chosen
   * customers and the template: they belong to the previous account.
   */
  function confirmSender() {
    const chosen = sender.value
    if (chosen.id === senderBefore.id) return
    senderBefore = chosen
    riskAccepted.value = false
    const { templateConfig, messageMode } = start()
    const { audienceMode, filterRule } = form.value
    settle({
      // The filter is removed below. If the mode stayed "all", the campaign would then go to all customers. With
      // "selected", the user has to choose the audience again.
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
    Object.assign(view, { areToolsShown: false, otherVersions: [] })
    generation.value++
  }

  /** Continues with a newer version of the campaign, which a colleague has saved. The user's own changes are kept. */
  function follow(newest: Campaign) {
    const before = untouched.value
    campaign.value = newest
    untouched.value = start()
    form.value = layChanges(form.value, before, untouched.value)
    generation.value++
  }

  /** Keeps the user from saving until `work` has ended. */
  async function during<Result>(work: Promise<Result>): Promise<Result> {
    works.value++
    try {
      return await work
    } finally {
      works.value--
    }
  }

  return reactive({
    /** The stored campaign; undefined for a new campaign. */
    campaign: computed(() => campaign.value),
    form: computed(() => form.value),
    /** For `v-model`: the fields of the form, and those of the settings that are objects inside it. */
    fields: fieldsOf(() => form.value, change),
    holidayFields: fieldsOf(
      () => form.value.holidayGreeting,
      (part) => change({ holidayGreeting: { ...form.value.holidayGreeting, ...part } }),
    ),
    momentsFields: fieldsOf(
      () => form.value.wechatMoments,
      (part) => change({ wechatMoments: { ...form.value.wechatMoments, ...part } }),
    ),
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
    /** The templates for daily greetings; empty until they are loaded. */
    greetings: shallowRef<readonly GreetingTemplate[]>([]),
    isWorking: computed(() => works.value > 0),
    /** Whether the settings are only shown and can't be edited. */
    readonly,
    /** Whether the user can't change anything, because the settings are read-only or are being saved. */
    disabled: ref(readonly),
    generation,
    view,
    /**
     * Functions that the sections add, and that run right before saving. If one of them fails, the campaign isn't
     * saved.
     */
    checks: markRaw(new Set<() => Promise<void>>()),
    change,
    settle,
    chooseSender,
    confirmSender,
    reset,
    follow,
    during,
    /** The error text if `problem` concerns the field; otherwise empty. */
    errorOf: (field: string) => (problem.value?.field === field ? translate(problem.value.key) : ''),
  })
}
