import { skillsApi } from '@/api/skills'
import { getIdentityScope } from '@/core/identityScope'
import { isLost, isUnconfirmed } from '@/core/requestError'
import { useEdit } from '@/core/useEdit'
import { useLoad } from '@/core/useLoad'
import { useWrite } from '@/core/useWrite'
import { readSkill, type SkillItem } from '@/domain/skills/skill'
import { describeRefusal } from './create'
import { blankSkillForm, skillDraft, skillForm, trimSkillForm } from './form'
import { skillText } from './texts'

const menu = 'bots'

function throwRefusal(failure: unknown): never {
  // If the server may have carried out the request, `useWrite` needs the original error to find that out.
  throw isUnconfirmed(failure) ? failure : describeRefusal(failure, 'blank_update_failed')
}

/** Loads one skill or template, and saves the user's changes to a skill. */
export function useSkill({ id = '', template = '' }: Readonly<Record<string, string>>) {
  const read = async (signal?: AbortSignal) =>
    readSkill(
      await (template
        ? skillsApi.getTemplate(template, { signal })
        : skillsApi.getSkill(Number(id), { signal })),
    )
  const skill = useLoad(read, { menu })

  let newest: SkillItem
  const edit = useEdit(() => (skill.answer ? skillForm(skill.answer) : blankSkillForm), {
    read: async () => skillForm((newest = await read())),
    write: async (form, changes) => {
      if (!Object.keys(changes).length) return
      await skillsApi.saveDraft(Number(id), skillDraft(newest, trimSkillForm(form))).catch(throwRefusal)
    },
    goesLive: true,
  })

  /**
   * The number of the published version before the user publishes a new one. If the answer is lost, a higher number
   * shows that the skill was published.
   */
  let version = 0
  const saving = useWrite(
    async (publish: boolean) => {
      const scope = getIdentityScope()
      const isWritten = edit.isChanged
      if (isWritten) await edit.save(scope)
      if (publish) {
        // Call this even if there is nothing to save: it fails if a colleague has changed the skill meanwhile.
        // Otherwise the user would publish changes without having seen them.
        await edit.save(scope)
        version = newest.latestStableVersion
        await skillsApi.publish(Number(id)).catch((cause: unknown) => {
          if (isWritten && !isLost(cause)) throw new Error(skillText('publishFailed'), { cause })
          throwRefusal(cause)
        })
      }
      await skill.load()
      return true
    },
    {
      menu,
      about: () => skill.answer?.name,
      record: () => ['skill', id],
      findLost: async (publish) => {
        if (!publish || edit.isChanged || (await read()).latestStableVersion <= version) return undefined
        await skill.load()
        return true
      },
    },
  )

  /** These two actions keep the user's unsaved changes. */
  const acting = useWrite(
    async (action: 'disable' | 'retrySync') => {
      await skillsApi[action](Number(id)).catch(throwRefusal)
      await skill.load()
      return true
    },
    {
      menu,
      findLost: async (action) => {
        await skill.load()
        const isDone =
          action === 'disable' ? skill.answer?.status === 'disabled' : skill.answer?.syncStatus !== 'failed'
        return isDone || undefined
      },
    },
  )

  return { skill, edit, saving, acting }
}
