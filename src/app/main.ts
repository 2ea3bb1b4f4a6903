import { createApp, nextTick } from 'vue'
import { PageUnreachable, readPageAnew } from '@/platform/pages'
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

// After an edit, the development server replaces components of the open page. Let them read their data.
import.meta.hot?.on('vite:afterUpdate', () => void nextTick(readPageAnew))
