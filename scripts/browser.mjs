import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from '@playwright/test'

// The first has no window to draw, and runs the flows in little more than half the time.
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
]

/**
 * The Chromium that the flows run in: CHROMIUM_PATH, one on PATH, Playwright's own, which is downloaded when it is
 * missing, or the distribution's package where root may install it.
 */
export function findBrowser() {
  return process.env.CHROMIUM_PATH || onPath() || downloaded() || packaged() || fail()
}

function onPath() {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return folders.flatMap((folder) => names.map((name) => join(folder, name))).find(starts)
}

/** On a bare system the download lacks libraries, and some distributions put a mere hint at another package on PATH. */
function starts(file) {
  return existsSync(file) && attempt(file, ['--version'])
}

function downloaded() {
  const own = chromium.executablePath()
  if (!existsSync(own)) {
    console.log('No Chromium found: downloading one')
    attempt('npx', ['playwright', 'install', 'chromium'])
  }
  return starts(own) ? own : undefined
}

function packaged() {
  if (process.getuid?.() !== 0 || !existsSync('/etc/debian_version')) return undefined
  console.log("No download that starts: installing the distribution's package")
  attempt('apt-get', ['update'])
  const install = (name) => attempt('apt-get', ['install', '-y', '--no-install-recommends', name])
  return install('chromium-headless-shell') || install('chromium') ? onPath() : undefined
}

function attempt(command, words) {
  try {
    execFileSync(command, words, { stdio: ['ignore', 'ignore', 'inherit'] })
    return true
  } catch {
    return false
  }
}

function fail() {
  throw new Error('No Chromium: install one, or name it in CHROMIUM_PATH')
}
