import { industryApi } from '@/api/knowledge/industry'
import type { UnknownRecord } from '@/core/records'
import { RequestError } from '@/core/requestError'

type ReadTier = (signal?: AbortSignal) => Promise<UnknownRecord[]>

/**
 * The server answers with these status codes if the tenant has no access to experts or knowledge bases that are still
 * under evaluation. That is usual, so the app shows no error.
 */
const tolerated: readonly unknown[] = [403, 404, 503]

/** Returns the records for all tenants, followed by those still under evaluation, which have `evaluation: true`. */
async function joinTiers(
  readFormal: ReadTier,
  readEvaluation: ReadTier,
  signal?: AbortSignal,
): Promise<UnknownRecord[]> {
  const formal = await readFormal(signal)
  try {
    const evaluated = await readEvaluation(signal)
    return [...formal, ...evaluated.map((record) => ({ ...record, evaluation: true }))]
  } catch (failure) {
    const isTolerated = failure instanceof RequestError && tolerated.includes(failure.statusCode)
    if (!isTolerated || signal?.aborted) throw failure
    return formal
  }
}

/** The experts (bot templates) of all industries. */
export const loadIndustryTemplateCatalog = (signal?: AbortSignal): Promise<UnknownRecord[]> =>
  joinTiers(industryApi.listIndustryTemplates, industryApi.listEvaluationTemplates, signal)

/** The knowledge bases of all industries. */
export const loadIndustryKnowledgeCatalog = (signal?: AbortSignal): Promise<UnknownRecord[]> =>
  joinTiers(industryApi.listIndustryKnowledge, industryApi.listEvaluationKnowledge, signal)
