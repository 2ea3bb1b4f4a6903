import { localizeServerMessage } from '@/i18n/errors'
import { showToast } from '@/platform/prompts'

const tell = (text: string) => showToast(localizeServerMessage(text))

/** The message calls of code that is shared with the web console. On the phone all four are a plain toast. */
export const portedMessage = { error: tell, success: tell, warning: tell, info: tell }
