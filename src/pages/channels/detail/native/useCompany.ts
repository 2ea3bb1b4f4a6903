import { nativeKfApi } from '@/api/nativeKf'
import { recordOf } from '@/core/records'
import { isUnconfirmed } from '@/core/requestError'
import { randomUuid } from '@/platform/randomUuid'
import type { Connection } from './useConnection'

/** Saves the company and the channel's name. Sends only what isn't stored yet. */
export function useCompany({ connection, form, accept }: Connection) {
  /**
   * The first request to create the channel. Retries send the same values, so that the server doesn't create a second
   * channel.
   */
  let draft: { name: string; description: string; idempotencyKey: string } | undefined

  async function create(profile: { name: string; description: string }) {
    draft ??= { ...profile, idempotencyKey: randomUuid() }
    const answer = await nativeKfApi.createDraft(draft).catch((error: unknown) => {
      // The server has refused to create the channel, perhaps because of its name. Forget `draft`, so that the next try
      // sends the new values of the form.
      if (!isUnconfirmed(error)) draft = undefined
      throw error
    })
    const made = accept(recordOf(answer).connection)
    draft = undefined
    return made
  }

  return async () => {
    const profile = { name: form.name.trim(), description: form.description.trim() }
    let current = connection.value ?? (await create(profile))
    const { channelId: id } = current
    if (profile.name !== current.name || profile.description !== current.description) {
      const body = { expectedRevision: current.revision, ...profile }
      current = accept(await nativeKfApi.updateProfile(id, body), id)
    }
    if (!current.maskedCorpId) {
      const body = { expectedRevision: current.revision, corpId: form.corpId.trim() }
      accept(await nativeKfApi.saveCredentials(id, body), id)
    }
    Object.assign(form, profile)
  }
}
