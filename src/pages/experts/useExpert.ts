import { industryApi } from '@/api/knowledge/industry'
import { useLoad } from '@/core/useLoad'
import { readIndustryTemplate } from '@/domain/experts/template'

/** Loads an expert. Adds `evaluation` from the page's address, because the server's answer lacks it. */
export const useExpert = ({ expertKey, evaluation }: { expertKey: string; evaluation: boolean }) =>
  useLoad(
    async (signal) =>
      readIndustryTemplate({
        ...(await industryApi.getIndustryTemplate(expertKey, evaluation, signal)),
        evaluation,
      }),
    { menu: 'bots' },
  )
