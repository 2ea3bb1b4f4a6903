import { computed, ref, watch } from 'vue'
import { tagApi } from '@/api/tags'
import { usePagedList } from '@/components/usePagedList'
import { readListPage } from '@/core/answers'
import { useLoad } from '@/core/useLoad'
import { loadAllGroupTags, loadAllTagGroups, localizeTagGroup } from '@/domain/tags/catalog'
import { matchesTagKeyword, systemGroupText, systemTagText } from '@/domain/tags/names'
import { type ManagedTag, readManagedTag, type TagGroup } from '@/domain/tags/record'
import { tagText } from '@/domain/tags/texts'
import { onPageShow } from '@/platform/pages'

/**
 * The tag catalogue for its administrators. It shows one group at a time, with its tags. `first` is the code of the
 * first group to show.
 */
export function useTagWorkspace(first = '') {
  const type = ref<TagGroup['groupType']>(systemGroupText(first) ? 'SYSTEM' : 'CUSTOM')
  const wanted = ref(first)
  const groups = useLoad(() => loadAllTagGroups(tagApi), { menu: 'tags' })
  const shown = computed(() =>
    (groups.answer ?? []).filter(({ groupType }) => groupType === type.value).map(nameGroup),
  )
  const customGroups = computed(() =>
    (groups.answer ?? []).filter(({ groupType }) => groupType === 'CUSTOM').map(nameGroup),
  )
  const group = computed(
    () => shown.value.find(({ groupCode }) => groupCode === wanted.value) ?? shown.value[0],
  )
  const groupCode = computed(() => group.value?.groupCode ?? '')

  const tags = usePagedList<ManagedTag, string>(
    async ({ page, query, filter: code }) => {
      if (type.value === 'SYSTEM') return findSystemTags(code, query)
      const answer = await tagApi.getManagedTags(code, { keyword: query, page, pageSize: 20 })
      const { list, total } = readListPage(answer)
      return { list: list.map(readManagedTag), total }
    },
    { menu: 'tags', filter: () => groupCode.value },
  )
  watch(groupCode, (code) => code && tags.load())

  /**
   * Loads everything again. Then shows the group `code`. Without a code, the current group stays, unless the user
   * chooses another one meanwhile.
   */
  async function refresh(code?: string): Promise<void> {
    const before = groupCode.value
    wanted.value ||= before
    await groups.load()
    if (code) wanted.value = code
    // If the group has changed, the watcher above loads its tags.
    if (before && groupCode.value === before) await tags.reload()
  }
  onPageShow(() => refresh())

  return {
    type,
    groups,
    shown,
    customGroups,
    group,
    tags,
    refresh,
    choose: (code: string) => (wanted.value = code),
    /** Shows the first group of a type. */
    showType: (next: TagGroup['groupType']) => {
      tags.query = wanted.value = ''
      type.value = next
    },
  }
}

/** Searches system tags in the app, because the server knows their names in only one language. */
async function findSystemTags(groupCode: string, keyword: string) {
  const list = (await loadAllGroupTags(tagApi, groupCode)).filter(({ tagCode, tagName }) =>
    matchesTagKeyword(keyword, tagName, tagCode, systemTagText(groupCode, tagCode)?.name),
  )
  return { list, total: list.length }
}

/** Translates the group's name. The group for tags without a group has no name, so it is called "ungrouped". */
function nameGroup(group: TagGroup): TagGroup {
  const named = localizeTagGroup(group)
  return { ...named, groupName: named.groupName.trim() || tagText('cvTagUngrouped') }
}
