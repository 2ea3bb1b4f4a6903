import { computed, shallowRef, watch } from 'vue'
import { skillsApi } from '@/api/skills'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { useLoad } from '@/core/useLoad'
import { isLost, useWrite } from '@/core/useWrite'
import { describeRefusal } from '@/domain/skills/create'
import {
  blankSkillForm,
  skillChanges,
  skillDraft,
  type SkillForm,
  skillForm,
  trimSkillForm,
} from '@/domain/skills/form'
import { readSkill, type SkillItem } from '@/domain/skills/skill'
import { skillText } from '@/domain/skills/texts'
import { translateErrorKey } from '@/i18n/errors'

const menu = 'agent'
const isSame = (one: SkillForm, other: SkillForm) => !Object.keys(skillChanges(one, other)).length

/** One skill or template, and what the user writes before he saves. */
export function useSkill({ id = '', template = '' }: Readonly<Record<string, string>>) {
  const skill = useLoad(
    async (signal) =>
      readSkill(
        await (template
          ? skillsApi.getTemplate(template, { signal })
          : skillsApi.getSkill(Number(id), { signal })),
      ),
    { menu },
  )

  const stored = computed(() => (skill.answer ? skillForm(skill.answer) : blankSkillForm))
  /** What was last sent: it may have been saved although no answer came. */
  let sent: SkillForm | undefined
  /** Only what differs from what is stored, or may be, so that all else follows the server. */
  const changes = shallowRef<Partial<SkillForm>>({})
  const isChanged = computed(() => Object.keys(changes.value).length > 0)
  /** What was stored when the user began to write, or when he was told of a colleague's changes. */
  let known = blankSkillForm
  const form = computed<SkillForm>({
    get: () => ({ ...stored.value, ...changes.value }),
    set: (next) => {
      changes.value = { ...skillChanges(next, stored.value), ...(sent && skillChanges(next, sent)) }
      if (!isChanged.value) known = stored.value
    },
  })
  watch(stored, () => (form.value = { ...form.value }), { flush: 'sync' })
  function reset() {
    sent = undefined
    form.value = stored.value
  }

  /** Once it is saved, the server's own copy counts. */
  async function showSaved() {
    await skill.load()
    if (!skill.error) reset()
  }

  const saving = useWrite(
    async (shown: SkillItem, publish: boolean) => {
      const wanted = trimSkillForm(form.value)
      const scope = getIdentityScope()
      const newest = readSkill(await skillsApi.getSkill(shown.skillId))
      const now = skillForm(newest)
      const isStored = isSame(now, wanted)
      if (![known, wanted, sent].some((one) => one && isSame(now, one))) {
        await skill.load()
        known = stored.value
        throw new Error(translateErrorKey('errors.request.conflict'))
      }
      const isPublished = isStored && newest.latestStableVersion > shown.latestStableVersion
      assertIdentityScope(scope)
      if (!isStored) {
        sent = wanted
        await skillsApi.saveDraft(shown.skillId, skillDraft(newest, wanted)).catch((failure: unknown) => {
          throw describeRefusal(failure, 'blank_update_failed')
        })
        await showSaved()
        assertIdentityScope(scope)
      }
      if (publish && !isPublished) {
        await skillsApi.publish(shown.skillId).catch((cause: unknown) => {
          throw isStored || isLost(cause) ? cause : new Error(skillText('publishFailed'), { cause })
        })
      }
      await showSaved()
      return true
    },
    { menu },
  )

  /** What is written stays, whatever becomes of the skill. */
  const acting = useWrite(
    async (action: 'disable' | 'retrySync') => {
      await skillsApi[action](Number(id))
      await skill.load()
      return true
    },
    { menu },
  )

  return { skill, form, isChanged, reset, saving, acting }
}
