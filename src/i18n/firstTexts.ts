import { actionTexts } from './tables/actions'
import { appearanceTexts } from './tables/appearance'
import { fieldTexts } from './tables/fields'
import { navigationTexts } from './tables/navigation'
import { noticeTexts } from './tables/notices'
import { textsOf } from './translate'

/** The texts of the page frame, of failed requests and of many pages. They load with the first screen. */
export const commonText = textsOf('mobile.', {
  ...actionTexts,
  ...appearanceTexts,
  ...fieldTexts,
  ...navigationTexts,
  ...noticeTexts,
})
