import { createApp } from 'vue'
import '@/i18n/firstTexts'
import '@/styles/index.css'
import App from './App.vue'

// Requests and streams rely on abort signals, which the oldest web views lack.
if (typeof AbortController === 'undefined' || typeof AbortSignal === 'undefined') {
  const { installAbort } = await import('@/platform/abort')
  installAbort(globalThis)
}

createApp(App).mount('#app')
