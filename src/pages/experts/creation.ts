import { agentApi } from '@/api/knowledge/agents'
import { type IndustryAgentBody, industryApi } from '@/api/knowledge/industry'
import { normalizeHttpBase } from '@/core/addresses'
import { errorText } from '@/core/answers'
import { firstText, isRecord } from '@/core/records'
import { hasNeverLeft, isNotFound, RequestError } from '@/core/requestError'
import { sessionStore } from '@/core/session'
import { loadBot } from '@/domain/bots/record'
import { expertNickname, mergePersonaInstruction } from '@/domain/experts/industries'
import { showToast } from '@/platform/prompts'
import { randomUuid } from '@/platform/randomUuid'
import { readStoredStrictly, removeStored, writeStoredStrictly } from '@/platform/storage'
import type { IndustryTemplate } from './template'
import { expertText } from './texts'

/**
 * A bot that is being created from an expert. This record is stored on the phone from before the first request until
 * the outcome is certain. So a lost answer, a restart of the app or a second tap never creates a second bot.
 */
interface PendingExpertCreation {
  templateKey: string
  evaluation: boolean
  /** A retry sends the same body. The server recognises it by its `idempotency_key`. */
  input: IndustryAgentBody
  nickname: string
  instruction: string
  /** The id of the created bot. Undefined until the server has returned it. */
  agentId?: string
}

/** The key in the phone's storage. It differs between servers, tenants and users. */
function storageKey(): string {
  const { user, apiBase } = sessionStore
  const [tenant, id] = [firstText(user?.tenantId), firstText(user?.ID)]
  if (!tenant || !id) throw new Error('mobile.sessionExpired')
  const identity = JSON.stringify([normalizeHttpBase(apiBase, true), tenant, id])
  return `qorvik.mobile.industry-create:${identity}`
}

function isCreation(record: unknown): record is PendingExpertCreation {
  if (!isRecord(record) || !isRecord(record.input)) return false
  const { templateKey, evaluation, input, nickname, instruction, agentId } = record
  const texts = [templateKey, input.name, input.description, input.template_version, nickname, instruction]
  return (
    texts.every((text) => typeof text === 'string') &&
    templateKey !== '' &&
    input.template_version !== '' &&
    typeof evaluation === 'boolean' &&
    /^[\da-f]{32}$/.test(String(input.idempotency_key)) &&
    ['undefined', 'string'].includes(typeof agentId)
  )
}

function read(place: string): PendingExpertCreation | undefined {
  try {
    const stored = readStoredStrictly(place)
    // Older versions of the app stored the record as a JSON text.
    const record: unknown = typeof stored === 'string' ? JSON.parse(stored) : stored
    if (record === undefined || isCreation(record)) return record
  } catch {
    // A record that can't be read is treated like a malformed one.
  }
  throw new Error('mobile.expertRestoreFailed')
}

/** Whether this creation is still the stored one. Another tab may have completed it, and begun the next one. */
const isKept = (place: string, { input }: PendingExpertCreation) =>
  read(place)?.input.idempotency_key === input.idempotency_key

function keep(place: string, creation: PendingExpertCreation) {
  try {
    writeStoredStrictly(place, creation)
  } catch (cause) {
    throw new Error('mobile.expertRestoreFailed', { cause })
  }
}

function drop(place: string, creation: PendingExpertCreation) {
  if (isKept(place, creation)) removeStored(place)
}

/** Whether the creation of a bot was begun and never confirmed. Fails if the stored record can't be read. */
export const hasPendingExpertCreation = (): boolean => read(storageKey()) !== undefined

function plan(template: IndustryTemplate | undefined): PendingExpertCreation {
  const name = template?.name.trim() ?? ''
  const isFit =
    template &&
    !template.unavailable &&
    template.version &&
    name &&
    Array.from(name).length <= 60 &&
    Array.from(template.description).length <= 300
  if (!isFit) throw new Error('mobile.expertUnavailable')
  const { key: templateKey, evaluation, description, version } = template
  const nickname = expertNickname(template)
  return {
    templateKey,
    evaluation,
    input: {
      name,
      description,
      template_version: version,
      idempotency_key: randomUuid().replaceAll('-', ''),
    },
    nickname,
    instruction: nickname && expertText('expertPersonaInstruction', { name: nickname }),
  }
}

/** After these status codes, the server may have created the bot nevertheless, or a retry may succeed. */
const undecided = [401, 409, 429]

async function isRefused(failure: unknown, creation: PendingExpertCreation): Promise<boolean> {
  if (!(failure instanceof RequestError) || failure.isUnconfirmed) return false
  if (failure.statusCode !== 409 || creation.agentId) return !undecided.includes(failure.statusCode ?? 0)
  // If the template has a new version now, the server refuses this request every time, so a retry is pointless.
  const { templateKey, evaluation, input } = creation
  const template = await industryApi.getIndustryTemplate(templateKey, evaluation).catch(() => undefined)
  return template !== undefined && template.version !== input.template_version
}

/**
 * Creates a bot from an expert and returns its id, or undefined if the outcome is unknown. If an earlier creation wasn't
 * confirmed, completes that one instead and ignores `template`. `assertWanted` throws an error if the user has left the
 * page: the next call then does the rest.
 */
export async function createExpertBot(
  template: IndustryTemplate | undefined,
  assertWanted: () => void,
): Promise<string | undefined> {
  const place = storageKey()
  const begun = read(place)
  const creation = begun ?? plan(template)
  keep(place, creation)
  try {
    if (!creation.agentId) {
      creation.agentId = await requestBot(creation)
      if (isKept(place, creation)) keep(place, creation)
    }
    assertWanted()
    if (creation.nickname) await giveName(creation, creation.agentId, assertWanted)
    assertWanted()
  } catch (cause) {
    // If the phone is offline, nothing is known about a request that was sent before.
    const isOpen = hasNeverLeft(cause) && (begun !== undefined || creation.agentId !== undefined)
    if (isOpen || !(await isRefused(cause, creation))) return undefined
    if (!creation.agentId || isNotFound(cause)) {
      drop(place, creation)
      throw cause
    }
    // The bot exists. Only its nickname is missing, which the user can add in the bot's editor.
    showToast(errorText(cause), 5000)
  }
  drop(place, creation)
  return creation.agentId
}

async function requestBot({ templateKey, input, evaluation }: PendingExpertCreation): Promise<string> {
  const answer = await industryApi.createIndustryAgent(templateKey, input, evaluation)
  const id = firstText(answer.agent_id)
  if (!id) throw new Error('mobile.emptyResponse')
  return id
}

/** Adds the bot's nickname to its prompt. */
async function giveName(
  { nickname, instruction }: PendingExpertCreation,
  agentId: string,
  assertWanted: () => void,
): Promise<void> {
  const { name, description, avatar, config, system_prompt: before } = await loadBot(agentId)
  const prompt = mergePersonaInstruction(before, nickname, instruction)
  if (prompt === before) return
  assertWanted()
  await agentApi.updateAgent(agentId, {
    name,
    description,
    avatar,
    config: { ...config, system_prompt: prompt },
  })
  if ((await loadBot(agentId)).system_prompt !== prompt) throw new Error('mobile.expertUncertain')
}
