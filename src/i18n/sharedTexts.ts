import { registerErrorTexts } from './errors'
import { accountTexts } from './tables/account'
import { campaignTexts } from './tables/campaigns'
import { chatTexts } from './tables/chat'
import { consoleTexts } from './tables/console'
import { customerProfileTexts } from './tables/customerProfile'
import { customerTexts } from './tables/customers'
import { fieldTexts } from './tables/fields'
import { homeTexts } from './tables/home'
import { inboxTexts } from './tables/inbox'
import { operationErrors, pageErrors } from './tables/pageErrors'
import { resourceTexts } from './tables/resources'
import { stateTexts } from './tables/states'
import { registerTexts } from './translate'

// What pages behind the sign-in share: it loads with the first of them.
for (const table of [
  accountTexts,
  campaignTexts,
  chatTexts,
  customerProfileTexts,
  customerTexts,
  fieldTexts,
  homeTexts,
  inboxTexts,
  resourceTexts,
  stateTexts,
])
  registerTexts(table)
registerTexts(consoleTexts, '')
registerErrorTexts('operations', operationErrors)
registerErrorTexts('page', pageErrors)
