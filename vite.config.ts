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
    // Every component has a `script setup`: the browser needn't load Vue's other way to write them.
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
    // The notices of what the app is built with travel with it.
    license: { fileName: 'licenses.md' },
    // Browsers that can't load modules ahead do without.
    modulePreload: { polyfill: false },
    outDir: mode === 'sandbox' ? 'dist-sandbox' : 'dist',
    rolldownOptions: { input: ['index.html', 'captcha-bridge.html'] },
  },
}))
