import { createApp } from 'vue'
import '@/styles/index.css'
import { startPages } from '@/platform/pages'
import App from './App.vue'
import { routes } from './routes'

createApp(App).mount('#app')
void startPages({ routes })
