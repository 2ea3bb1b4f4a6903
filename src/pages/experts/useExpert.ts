import { industryApi } from '@/api/knowledge/industry'
import { useLoad } from '@/core/useLoad'
import { readIndustryTemplate } from '@/domain/experts/template'

/** The expert of a key, in the tier that the address names: the answer itself doesn't tell. */
export const useExpert = ({ expertKey, evaluation }: { expertKey: string; evaluation: boolean }) =>
  useLoad(
    async (signal) =>
      readIndustryTemplate({
        ...(await industryApi.getIndustryTemplate(expertKey, evaluation, signal)),
        evaluation,
      }),
    { menu: 'bots' },
  )
