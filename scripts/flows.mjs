// Runs the browser flows: npm run flows [-- FILE_OR_PLAYWRIGHT_OPTION …]
import { spawnSync } from 'node:child_process'
import { findBrowser } from './browser.mjs'

const { status } = spawnSync('npx', ['playwright', 'test', ...process.argv.slice(2)], {
  stdio: 'inherit',
  env: { ...process.env, CHROMIUM_PATH: findBrowser() },
})
process.exit(status ?? 1)
