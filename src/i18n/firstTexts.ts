import { actionTexts } from './tables/actions'
import { consoleTexts } from './tables/console'
import { navigationTexts } from './tables/navigation'
import { noticeTexts } from './tables/notices'
import { settingsTexts } from './tables/settings'
import { signInTexts } from './tables/signIn'
import { registerTexts } from './translate'

// What the page frame, the pages before sign-in and failed requests show: it loads with the first screen.
for (const table of [actionTexts, navigationTexts, noticeTexts, settingsTexts, signInTexts])
  registerTexts(table)
registerTexts(consoleTexts, '')
