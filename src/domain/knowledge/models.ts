import { modelApi } from '@/api/knowledge/models'
import type { UnknownRecord } from '@/core/records'
import { translateErrorKey } from '@/i18n/errors'
import './texts'

export const isActiveModel = ({ status }: UnknownRecord): boolean => !status || status === 'active'

/** The platform's own choice among the models of a type, else the nearest to it. */
export function pickModel(models: readonly UnknownRecord[], type: string): UnknownRecord | undefined {
  const active = models.filter((model) => model.type === type && isActiveModel(model))
  return (
    active.find((model) => model.is_builtin && model.is_default) ??
    active.find((model) => model.is_builtin) ??
    active.find((model) => model.is_default) ??
    active[0]
  )
}

/** The id of the model to use for a task. `name` is what the user is told that there is none of. */
export function defaultModelId(models: readonly UnknownRecord[], type: string, name = type): string {
  const id = pickModel(models, type)?.id
  if (!id) throw new Error(translateErrorKey('errors.operations.model_unavailable', { type: name }))
  return String(id)
}

export const answeringModelId = (models: readonly UnknownRecord[]): string =>
  defaultModelId(models, 'KnowledgeQA', 'LLM')

/** Without one no bot can search knowledge. */
export const readRerankModelId = async (): Promise<string> =>
  defaultModelId(await modelApi.listModels(), 'Rerank')
