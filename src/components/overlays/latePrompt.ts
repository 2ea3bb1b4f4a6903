import { type Component, defineAsyncComponent } from 'vue'
import { translate } from '@/i18n/translate'
import { prompts, showToast } from '@/platform/prompts'

/**
 * A prompt, such as a picker, whose code is loaded when it is first needed. If the code can't be loaded, shows a toast
 * and dismisses all open prompts.
 */
export const latePrompt = <Prompt extends Component>(load: () => Promise<Prompt>) =>
  defineAsyncComponent({
    loader: load,
    errorComponent: () => null,
    onError: (_error, _retry, fail) => {
      fail()
      showToast(translate('mobile.networkError'))
      for (const prompt of [...prompts]) prompt.dismiss()
    },
  })
