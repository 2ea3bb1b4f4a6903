import { registerErrorTexts } from './errors'
import { choosingTexts } from './tables/choosing'
import { pageErrors } from './tables/pageErrors'
import { stateTexts } from './tables/states'
import { registerTexts } from './translate'

// What pages of several subjects show behind the sign-in: it loads with the first of them. The texts of one subject
// stand in its own folder, such as src/domain/conversations/texts.ts, and load with the pages that import them.
registerTexts(choosingTexts)
registerTexts(stateTexts)
registerErrorTexts('page', pageErrors)
