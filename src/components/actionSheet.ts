import { translate } from '@/i18n/translate'
import { type ActionSheetOptions, showActionSheet } from '@/platform/prompts'

/** An action sheet in the app's language and colours. Gives the chosen position; fails when none was chosen. */
export const showThemedActionSheet = (options: Omit<ActionSheetOptions, 'cancelText'>): Promise<number> =>
  showActionSheet({ ...options, cancelText: translate('mobile.cancel') })
