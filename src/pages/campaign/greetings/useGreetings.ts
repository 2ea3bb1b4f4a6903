import { computed, reactive, ref, watch } from 'vue'
import { isSame } from '@/core/records'
import { sessionStore } from '@/core/session'
import { useLoad } from '@/core/useLoad'
import type { CampaignEditor } from '../editor/useEditor'
import {
  type GreetingContent,
  type GreetingSlot,
  type GreetingTemplate,
  writtenTexts,
} from './greetingTemplate'
import { loadGreetingTemplates, localizeGreetingTemplate } from './loadTemplates'
import { nextDay } from './preview'

/** The state of a daily greeting in the editor: the available templates, the chosen ones, and the texts to send. */
export type Greetings = ReturnType<typeof useGreetings>

export function useGreetings(editor: CampaignEditor) {
  const load = useLoad(
    (signal, contentType: GreetingContent) =>
      loadGreetingTemplates(signal, contentType, editor.campaign?.raw),
    { menu: 'marketing' },
  )
  /**
   * The templates of the chosen content type, text or image. After the user has switched the type, `load` still has the
   * templates of the other type until the response arrives: these are left out.
   */
  const templates = computed(() =>
    (load.answer ?? [])
      .filter(({ contentType }) => contentType === editor.form.contentType)
      .map((template) => localizeGreetingTemplate(template, sessionStore.locale)),
  )
  watch(templates, (all) => (editor.greetings = all))

  const findIn = (list: readonly GreetingTemplate[], wanted: string | undefined) =>
    list.find(({ version }) => version === wanted)
  /** The chosen templates, in the order of sending. */
  const selected = computed(() =>
    editor.form.selectedVersions.flatMap((version) => findIn(templates.value, version) ?? []),
  )

  // ---- Choosing ----

  /** Counts the user's choices, so that `takeSaved` notices a newer one. */
  let choices = 0

  function toggle({ version, themeId }: GreetingTemplate) {
    choices++
    const { selectedVersions, selectionMode } = editor.form
    // Remove deleted templates from the choice. They aren't listed, so the user couldn't unselect them.
    const known = selectedVersions.filter((one) => findIn(templates.value, one))
    const others = known.filter((one) => one !== version)
    if (others.length < known.length) editor.change({ selectedVersions: others })
    else if (selectionMode === 'daily_greeting_fixed') editor.change({ selectedVersions: [version] })
    else {
      // Only one template of each theme can be chosen.
      const isOfTheme = (one: string) => themeId !== '' && findIn(templates.value, one)?.themeId === themeId
      editor.change({ selectedVersions: [...others.filter((one) => !isOfTheme(one)), version] })
    }
    previewed.value = ''
  }

  async function read() {
    await editor.during(load.load(editor.form.contentType))
    const [first] = templates.value
    if (!first || editor.campaign || editor.form.selectedVersions.length) return
    // For a new campaign, choose the first template. For texts, this doesn't count as an unsaved change, because the
    // user has done nothing. For images it does, because the user has switched from texts to images.
    const put = first.contentType === 'daily_greeting_text' ? editor.settle : editor.change
    put({ selectedVersions: [first.version] })
  }

  /**
   * Whether chosen templates may soon be replaced by their new versions. Text that the user types meanwhile would be lost.
   */
  const isReplacing = ref(false)

  /**
   * Reads the templates again. If a colleague has changed a chosen template meanwhile, chooses its new version. A
   * template that was changed earlier isn't replaced: the campaign keeps its own copy.
   */
  async function readNewest() {
    const before = templates.value.filter(({ source }) => source !== 'snapshot')
    isReplacing.value = true
    await read()
    isReplacing.value = false
    const { selectedVersions } = editor.form
    const versions = selectedVersions.map((version) => {
      const id = findIn(before, version)?.id
      return templates.value.find((template) => template.id === id)?.version ?? version
    })
    if (!isSame(versions, selectedVersions)) editor.change({ selectedVersions: versions })
  }

  async function showContent(contentType: GreetingContent) {
    if (contentType === editor.form.contentType) return
    choices++
    const earlier = editor.view.otherVersions
    editor.view.otherVersions = editor.form.selectedVersions
    // The user may have chosen to send a single template since.
    const isFixed = editor.form.selectionMode === 'daily_greeting_fixed'
    editor.change({ contentType, selectedVersions: isFixed ? earlier.slice(0, 1) : earlier })
    previewed.value = ''
    await read()
  }

  /**
   * Reads the templates again, and then chooses the one that was just saved, instead of all others. But if the user has
   * made another choice meanwhile, that one stays.
   */
  async function takeSaved(version: string) {
    const before = choices
    await readNewest()
    if (choices !== before) return
    editor.change({ selectedVersions: [version] })
    previewed.value = version
  }

  // ---- Preview ----

  const slot = ref<GreetingSlot>('morning')
  const previewed = ref('')
  const shown = computed(() => findIn(selected.value, previewed.value) ?? selected.value[0])
  /** The texts that the campaign sends for the shown template. */
  const texts = computed(() => shown.value && writtenTexts(shown.value, editor.form.drafts))

  /** Without `text`, the campaign sends the template's own text again. */
  function write(text?: string) {
    if (!shown.value) return
    const { version, translated } = shown.value
    const { drafts } = editor.form
    const { [slot.value]: _, ...others } = drafts[version] ?? translated
    const own = text === undefined ? others : { ...others, [slot.value]: text }
    editor.change({ drafts: { ...drafts, [version]: own } })
  }
  const restore = () => write(shown.value?.translated[slot.value])

  const chosenDay = ref('')
  const day = computed(() => chosenDay.value || editor.form.startDate)

  /** Shows the next day, with a template that the server could send on that day. */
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
    isReplacing: computed(() => isReplacing.value),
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
