import { defineConfig } from '@playwright/test'

const port = Number(process.env.PORT ?? 4780)

/**
 * Runs the browser tests against the built app. A small server with demo data (`sandbox`) answers the app's requests.
 */
export default defineConfig({
  testDir: 'tests',
  outputDir: `test-results/${port}`,
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  retries: process.env.CI ? 1 : 0,
  workers: process.env.CI ? 4 : '50%',
  // In milliseconds. Long, so that no test fails only because the machine is busy.
  timeout: 120_000,
  expect: { timeout: 15_000 },
  reporter: [['list']],
  use: {
    baseURL: `http://localhost:${port}`,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'en-GB',
    timezoneId: 'Asia/Singapore',
    // Let the app write to the clipboard without asking the user, as phones do after a tap, and let the tests read it.
    permissions: ['clipboard-read', 'clipboard-write'],
    // Record a test only when it is repeated after a failure, because recording slows tests down.
    trace: 'on-first-retry',
    launchOptions: {
      // A fake microphone that produces a sound, and the permission to use it.
      args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
      ...(process.env.CHROMIUM_PATH && { executablePath: process.env.CHROMIUM_PATH }),
    },
  },
  webServer: {
    command: `npx vite build --mode sandbox --logLevel warn && npx vite preview --mode sandbox --port ${port} --strictPort`,
    port,
    reuseExistingServer: !process.env.CI,
    timeout: 120_000,
  },
})
