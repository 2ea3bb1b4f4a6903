import { createApp } from 'vue'
import { PageUnreachable } from '@/platform/pages'
import '@/styles/index.css'
import App from './App.vue'
import { keepFocus } from './keepFocus'
import { watchInput } from './watchInput'
import { watchVisibleArea } from './watchVisibleArea'

watchInput()
watchVisibleArea()
keepFocus()

const app = createApp(App)
app.config.errorHandler = (error) => {
  // If a page couldn't be loaded, the app has already told the user.
  if (!(error instanceof PageUnreachable)) reportError(error)
}
app.mount('#app')
