import { actionTexts } from './tables/actions'
import { appearanceTexts } from './tables/appearance'
import { fieldTexts } from './tables/fields'
import { navigationTexts } from './tables/navigation'
import { noticeTexts } from './tables/notices'
import { registerTexts } from './translate'

// What the page frame, failed requests and all kinds of pages show: it loads with the first screen.
for (const table of [actionTexts, appearanceTexts, fieldTexts, navigationTexts, noticeTexts])
  registerTexts(table)
