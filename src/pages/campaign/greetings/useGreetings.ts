import { computed, reactive, ref, watch } from 'vue'
import { isSame } from '@/core/records'
import { sessionStore } from '@/core/session'
import { useLoad } from '@/core/useLoad'
import type { CampaignEditor } from '../editor/useEditor'
import { nextDay } from './preview'
import {
  type GreetingContent,
  type GreetingSlot,
  type GreetingTemplate,
  type SlotTexts,
  writtenTexts,
} from './greetingTemplate'
import { findOwnTexts, loadGreetingTemplates, localizeGreetingTemplate } from './loadTemplates'

/** The templates of a daily greeting: which there are, which are chosen, and what the campaign says in their place. */
export type Greetings = ReturnType<typeof useGreetings>

export function useGreetings(editor: CampaignEditor) {
  const load = useLoad(
    (signal, contentType: GreetingContent) =>
      loadGreetingTemplates(signal, contentType, editor.campaign?.raw),
    { menu: 'marketing' },
  )
  /** Those of the chosen kind. `load` keeps the templates of the other kind until the new list has come. */
  const stored = computed(() =>
    (load.answer ?? []).filter(({ contentType }) => contentType === editor.form.contentType),
  )
  watch(stored, (templates) => (editor.greetings = templates))

  /** The same in the user's language. */
  const templates = computed(() =>
    stored.value.map((template) => localizeGreetingTemplate(template, sessionStore.locale)),
  )
  const findIn = (list: readonly GreetingTemplate[], wanted: string | undefined) =>
    list.find(({ version }) => version === wanted)
  /** In the order of sending. */
  const selected = computed(() =>
    editor.form.selectedVersions.flatMap((version) => findIn(templates.value, version) ?? []),
  )

  // ---- Choosing ----

  /**
   * The choice, with the shown texts as drafts where the stored ones differ. Customers would get other words than the user
   * has read otherwise.
   */
  function withTexts(versions: readonly string[]) {
    const drafts = { ...editor.form.drafts }
    for (const version of versions) {
      const [template, shown] = [findIn(stored.value, version), findIn(templates.value, version)]
      if (template && shown) drafts[version] ??= findOwnTexts(template, shown.texts)
    }
    return { selectedVersions: [...versions], drafts }
  }

  function toggle({ version, themeId }: GreetingTemplate) {
    const { selectedVersions, selectionMode } = editor.form
    // A deleted template isn't listed: the user couldn't unselect it.
    const known = selectedVersions.filter((one) => findIn(stored.value, one))
    const others = known.filter((one) => one !== version)
    if (others.length < known.length) editor.change({ selectedVersions: others })
    else if (selectionMode === 'daily_greeting_fixed') editor.change(withTexts([version]))
    else {
      const isOfTheme = (one: string) => themeId !== '' && findIn(stored.value, one)?.themeId === themeId
      editor.change(withTexts([...others.filter((one) => !isOfTheme(one)), version]))
    }
    previewed.value = ''
  }

  async function read() {
    await editor.during(load.load(editor.form.contentType))
    const [first] = stored.value
    const { selectedVersions, drafts } = editor.form
    // A template was chosen while the list, and so its texts, couldn't be read.
    if (selectedVersions.some((version) => !drafts[version])) editor.change(withTexts(selectedVersions))
    if (!first || editor.campaign || selectedVersions.length) return
    // Who changes to images has changed something already. Texts are there from the start.
    const put = first.contentType === 'daily_greeting_text' ? editor.settle : editor.change
    put(withTexts([first.version]))
  }

  /** Also chooses the new version of a template that a colleague has changed: the one before isn't listed any more. */
  async function readNewest() {
    const before = stored.value
    await read()
    const { selectedVersions } = editor.form
    const versions = selectedVersions.map((version) => {
      const id = findIn(before, version)?.id
      return stored.value.find((template) => template.id === id)?.version ?? version
    })
    if (!isSame(versions, selectedVersions)) editor.change(withTexts(versions))
  }

  /** The versions that were chosen of each kind, for whoever returns to it. */
  const pools: Partial<Record<GreetingContent, string[]>> = {}
  async function showContent(contentType: GreetingContent) {
    if (contentType === editor.form.contentType) return
    pools[editor.form.contentType] = editor.form.selectedVersions
    editor.change({ contentType, selectedVersions: pools[contentType] ?? [] })
    previewed.value = ''
    await read()
  }

  /** Chooses the template that was just written. */
  async function takeSaved(version: string) {
    await read()
    editor.change(withTexts([version]))
    previewed.value = version
  }

  // ---- Preview ----

  const slot = ref<GreetingSlot>('morning')
  const previewed = ref('')
  const shown = computed(() => findIn(selected.value, previewed.value) ?? selected.value[0])
  const original = computed(() => findIn(stored.value, shown.value?.version))
  /** What the campaign sends, in whatever language that is. */
  const texts = computed(() => original.value && writtenTexts(original.value, editor.form.drafts))

  function setTexts(texts: SlotTexts) {
    const { drafts } = editor.form
    if (shown.value) editor.change({ drafts: { ...drafts, [shown.value.version]: texts } })
  }
  const write = (text: string) =>
    setTexts({ ...editor.form.drafts[shown.value?.version ?? ''], [slot.value]: text })

  function restore() {
    if (!shown.value || !original.value) return
    const { [slot.value]: _, ...others } = editor.form.drafts[shown.value.version] ?? {}
    setTexts({ ...others, ...findOwnTexts(original.value, { [slot.value]: shown.value.texts[slot.value] }) })
  }

  const chosenDay = ref('')
  const day = computed(() => chosenDay.value || editor.form.startDate)

  /** Shows the next day, with a template that may be sent on it. */
  function goToNextDay() {
    chosenDay.value = nextDay(day.value)
    const { selectionMode, avoidConsecutive } = editor.form
    const at = shown.value ? selected.value.indexOf(shown.value) : -1
    if (selected.value.length < 2 || selectionMode === 'daily_greeting_fixed') return
    const isRandom = selectionMode === 'daily_greeting_random'
    const candidates = selected.value.filter((_, place) => !avoidConsecutive || place !== at)
    const next = isRandom
      ? candidates[Math.floor(Math.random() * candidates.length)]
      : selected.value[(at + 1) % selected.value.length]
    previewed.value = next?.version ?? ''
  }

  return reactive({
    load,
    read,
    readNewest,
    templates,
    selected,
    toggle,
    showContent,
    takeSaved,
    slot: computed(() => slot.value),
    showSlot: (wanted: GreetingSlot) => {
      slot.value = wanted
    },
    /** The template whose texts and preview are shown. */
    shown,
    show: (version: string) => {
      previewed.value = version
    },
    texts,
    write,
    restore,
    day,
    goToNextDay,
  })
}
