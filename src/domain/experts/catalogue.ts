import { industryApi } from '@/api/knowledge/industry'
import type { UnknownRecord } from '@/core/records'
import { RequestError } from '@/core/requestError'

type ReadTier = (signal?: AbortSignal) => Promise<UnknownRecord[]>

/** Refused, not offered, out of order: most tenants never see what is still under evaluation. */
const tolerated: readonly unknown[] = [403, 404, 503]

/** What everybody may use, then what is still under evaluation and marked so. */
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

/** The experts of all industries. */
export const loadIndustryTemplateCatalog = (signal?: AbortSignal): Promise<UnknownRecord[]> =>
  joinTiers(industryApi.listIndustryTemplates, industryApi.listEvaluationTemplates, signal)

/** What the industries share to read. */
export const loadIndustryKnowledgeCatalog = (signal?: AbortSignal): Promise<UnknownRecord[]> =>
  joinTiers(industryApi.listIndustryKnowledge, industryApi.listEvaluationKnowledge, signal)
