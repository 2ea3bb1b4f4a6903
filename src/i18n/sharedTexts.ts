import { registerErrorTexts } from './errors'
import { choosingTexts } from './tables/choosing'
import { pageErrors } from './tables/pageErrors'
import { stateTexts } from './tables/states'
import { textsOf } from './translate'

// Texts that pages of several subjects show after the sign-in. They load with the first such page. The texts of one
// subject are in its own folder, such as src/domain/conversations/texts.ts, and load with the pages that import them.
export const choosingText = textsOf('mobile.', choosingTexts)
export const stateText = textsOf('mobile.', stateTexts)
registerErrorTexts('page', pageErrors)
