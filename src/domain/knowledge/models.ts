import { modelApi } from '@/api/knowledge/models'
import { firstText, type UnknownRecord } from '@/core/records'
import { translateErrorKey } from '@/i18n/errors'
import './texts'

export interface Model {
  id: string
  name: string
  /** The model's task, such as "KnowledgeQA" for answering questions. */
  type: string
  isActive: boolean
  isBuiltin: boolean
  isDefault: boolean
}

export const readModel = (raw: UnknownRecord): Model => ({
  id: firstText(raw.id),
  name: firstText(raw.name, raw.id),
  type: firstText(raw.type),
  isActive: !raw.status || raw.status === 'active',
  isBuiltin: Boolean(raw.is_builtin),
  isDefault: Boolean(raw.is_default),
})

export const loadModels = async (): Promise<Model[]> => (await modelApi.listModels()).map(readModel)

/**
 * Chooses an active model of a type. Built-in models come before the business's own models. In both groups, the default
 * model comes first.
 */
export function pickModel(models: readonly Model[], type: string): Model | undefined {
  const active = models.filter((model) => model.type === type && model.isActive)
  return (
    active.find((model) => model.isBuiltin && model.isDefault) ??
    active.find((model) => model.isBuiltin) ??
    active.find((model) => model.isDefault) ??
    active[0]
  )
}

/** The id of the model to use for a type. Fails if there is none, with an error message that contains `name`. */
export function defaultModelId(models: readonly Model[], type: string, name = type): string {
  const id = pickModel(models, type)?.id
  if (!id) throw new Error(translateErrorKey('errors.operations.model_unavailable', { type: name }))
  return id
}

export const answeringModelId = (models: readonly Model[]): string =>
  defaultModelId(models, 'KnowledgeQA', 'LLM')

/** The model that sorts search results. Bots need it to search knowledge bases. */
export const readRerankModelId = async (): Promise<string> => defaultModelId(await loadModels(), 'Rerank')
