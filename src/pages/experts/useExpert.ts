import { industryApi } from '@/api/knowledge/industry'
import { useLoad } from '@/core/useLoad'
import { readIndustryTemplate } from './template'

/**
 * Loads an expert. `evaluation` tells whether the expert is still being evaluated. The server's answer lacks this, so
 * add it.
 */
export const useExpert = ({ expertKey, evaluation }: { expertKey: string; evaluation: boolean }) =>
  useLoad(
    async (signal) =>
      readIndustryTemplate({
        ...(await industryApi.getIndustryTemplate(expertKey, evaluation, signal)),
        evaluation,
      }),
    { menu: 'bots' },
  )
