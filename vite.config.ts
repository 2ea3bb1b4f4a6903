import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import { sandbox } from './sandbox/plugin.ts'
import { chunks } from './scripts/chunks.ts'
import { designPixels } from './scripts/design-pixels.ts'
import { firstScreen } from './scripts/first-screen.ts'
import { settings } from './scripts/settings.ts'

const pageModule = (name: string) => `src/pages/${name}/index.vue`
const tabs = ['home', 'inbox', 'customers', 'marketing', 'more'].map(pageModule)

export default defineConfig(({ mode }) => ({
  base: './',
  plugins: [
    // All components use `script setup`, so the app doesn't need Vue's Options API.
    vue({ features: { optionsAPI: false } }),
    chunks({
      app: 'src/app/main.ts',
      routes: 'src/app/routes.ts',
      home: pageModule('home'),
      besidePages: ['src/i18n/sharedTexts.ts', 'src/domain/icons/pictures.ts'],
      signIn: pageModule('login'),
      bridge: 'src/pages/captcha/bridge.ts',
    }),
    firstScreen({ signedIn: tabs, signedOut: [pageModule('login')] }),
    mode === 'sandbox' ? sandbox() : settings(),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  css: { postcss: { plugins: [designPixels()] } },
  build: {
    // Publish the licences of the packages that the app contains.
    license: { fileName: 'licenses.md' },
    // Preloading only saves time, so browsers that don't support it need no polyfill.
    modulePreload: { polyfill: false },
    outDir: mode === 'sandbox' ? 'dist-sandbox' : 'dist',
    rolldownOptions: { input: ['index.html', 'captcha-bridge.html'] },
  },
}))
