import { computed, reactive, ref, watch } from 'vue'
import { tagApi } from '@/api/tags'
import { useLoad } from '@/core/useLoad'
import { useWrite } from '@/core/useWrite'
import { localizeCustomerTagGroups, readTaggingGroups, type TaggingGroup } from '@/domain/tags/tagging'
import {
  applyCorrections,
  clearDraftGroup,
  diffTagCorrections,
  mergeTaggingMetadata,
  readCustomerTagging,
  selectionsOf,
  type TagSelections,
  toggleDraftTag,
} from './tagEdits'

/** The state of an open tag editor: the customer's tags, the available tags, and the user's changes. */
export function useTagEditor(customerId: number) {
  const keyword = ref('')
  const edited = ref<TagSelections>({})

  const tagging = useLoad(async () => {
    const [own, context] = await Promise.all([
      tagApi.getCustomerTagging(customerId),
      tagApi.getCustomerTagEditContext(customerId),
    ])
    const { tagVersion, groups } = readCustomerTagging(own)
    const offered = readTaggingGroups(context)
    if (!offered) throw new Error('mobile.emptyResponse')
    return { tagVersion, base: selectionsOf(groups), groups: mergeTaggingMetadata(groups, offered) }
  })
  watch(
    () => tagging.answer,
    (answer, before) => {
      const corrections = before ? diffTagCorrections(before.base, edited.value, before.groups) : []
      edited.value = answer ? applyCorrections(answer.base, corrections, answer.groups) : {}
    },
    { flush: 'sync' },
  )

  const corrections = computed(() => {
    const { base, groups } = tagging.answer ?? { base: {}, groups: [] }
    return diffTagCorrections(base, edited.value, groups)
  })

  /**
   * Returns the groups with the saved changes, if the server sends them. After a failure, the customer's tags must be
   * loaded again, because their version may have changed.
   */
  const saving = useWrite(async () => {
    const { tagVersion = 0 } = tagging.answer ?? {}
    const answer = await tagApi.correctCustomerTags({
      customerId,
      expectedTagVersion: tagVersion,
      corrections: corrections.value,
    })
    return { groups: readTaggingGroups(answer) }
  })

  async function open() {
    saving.error = ''
    await tagging.load()
  }

  /** The group with all its tags, not only those that match the search. */
  const whole = ({ groupCode }: TaggingGroup) =>
    tagging.answer?.groups.find((group) => group.groupCode === groupCode)

  const cleared = (group: TaggingGroup) => clearDraftGroup(edited.value, whole(group) ?? group)
  const countOf = (selections: TagSelections, { groupCode }: TaggingGroup) =>
    selections[groupCode]?.length ?? 0

  return reactive({
    tagging,
    saving,
    keyword,
    edited,
    corrections,
    groups: computed(() => localizeCustomerTagGroups(tagging.answer?.groups ?? [], keyword.value)),
    open,
    toggle(group: TaggingGroup, tagCode: string) {
      edited.value = toggleDraftTag(edited.value, group, tagCode)
    },
    /** Whether clearing the group would remove any tags. Some chosen tags can't be removed. */
    canClear: (group: TaggingGroup) => countOf(cleared(group), group) < countOf(edited.value, group),
    clear(group: TaggingGroup) {
      edited.value = cleared(group)
    },
  })
}
