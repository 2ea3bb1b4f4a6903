import { type Component, defineAsyncComponent } from 'vue'
import { translate } from '@/i18n/translate'
import { prompts, showToast } from '@/platform/prompts'

/** A question whose code is fetched when it is first asked. Out of reach, it says so and counts as dismissed. */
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
