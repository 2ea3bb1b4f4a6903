import { translate } from '@/i18n/translate'
import { showToast } from '@/platform/prompts'

/** Without a connection a page's code may be out of reach. The tap that wanted it then says so. */
export async function travel(navigation: Promise<unknown>): Promise<void> {
  try {
    await navigation
  } catch {
    showToast(translate('mobile.networkError'))
  }
}
