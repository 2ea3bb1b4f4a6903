import { tagApi } from '@/api/tags'
import { recordOf } from '@/core/records'
import { useLoad } from '@/core/useLoad'
import { useWrite } from '@/core/useWrite'

/** The setting that lets the server add tags to customers automatically. */
export interface TaggingConfig {
  enabled: boolean
  /** Changes with every update. The server refuses a change that names an old version. */
  version: number
  canManage: boolean
}

function readTaggingConfig(answer: unknown): TaggingConfig {
  const { enabled, version, canManage } = recordOf(answer)
  if (typeof enabled !== 'boolean' || !Number.isSafeInteger(version)) throw new Error('mobile.emptyResponse')
  return { enabled, version: Number(version), canManage: canManage === true }
}

export function useTaggingConfig() {
  const config = useLoad(async () => readTaggingConfig(await tagApi.getTenantTaggingConfig()), {
    menu: 'tags',
  })

  const turning = useWrite(
    async (enabled: boolean) => {
      const { answer } = config
      if (!answer?.canManage) throw new Error('mobile.noPermission')
      try {
        await tagApi.updateTenantTaggingConfig({ enabled, expectedVersion: answer.version })
        await config.load()
      } catch (failure) {
        // If the setting has the wanted value now, this isn't a failure: a colleague has made the same change, or only
        // the answer was lost.
        await config.load()
        if (config.error || config.answer?.enabled !== enabled) throw failure
      }
      return true
    },
    { menu: 'tags' },
  )
  return { config, turning }
}
