import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from '@playwright/test'

// In order of preference. The browser tests take almost twice as long without the headless shell, which draws no
// window.
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
]

/**
 * Returns the path of a Chromium for the browser tests. Looks at CHROMIUM_PATH, then on PATH, then for Playwright's
 * Chromium, which it downloads if needed. If none of them runs, installs the distribution's package, but only on Debian
 * and as root.
 */
export function findBrowser() {
  return process.env.CHROMIUM_PATH || onPath() || downloaded() || packaged() || fail()
}

function onPath() {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return folders.flatMap((folder) => names.map((name) => join(folder, name))).find(starts)
}

/**
 * Whether the browser runs. Playwright's download doesn't run if system libraries are missing, and on some
 * distributions, the file on PATH only prints which package to install.
 */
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
