import type { Locator, Page } from '@playwright/test'

/** A finger on the screen. The browser turns its touches into scrolls, taps and clicks, as on a real phone. */
interface Finger {
  /** Moves the finger by `x` and `y` pixels, in small steps, one in each frame. */
  moveBy: (x: number, y: number) => Promise<void>
  /** Puts down a second finger, which stays until this one is lifted. */
  addAnother: () => Promise<void>
  lift: () => Promise<void>
}

const stepLength = 12

/** Puts a finger on the middle of an element. */
export async function putFinger(page: Page, target: Locator): Promise<Finger> {
  // Wait until the element stands still, since its sheet may still be moving.
  await target.hover({ trial: true })
  const box = await target.boundingBox()
  if (!box) throw new Error('There is nothing to touch')
  const browser = await page.context().newCDPSession(page)
  let fingers = [{ id: 1, x: box.x + box.width / 2, y: box.y + box.height / 2 }]
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd') =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : fingers })
  await send('touchStart')

  return {
    moveBy: async (x, y) => {
      const steps = Math.ceil(Math.hypot(x, y) / stepLength)
      for (let step = 0; step < steps; step++) {
        fingers = fingers.map((finger) => ({ ...finger, x: finger.x + x / steps, y: finger.y + y / steps }))
        await send('touchMove')
        await page.evaluate(() => new Promise(requestAnimationFrame))
      }
    },
    addAnother: async () => {
      fingers = [...fingers, { id: 2, x: 20, y: 700 }]
      await send('touchStart')
    },
    lift: async () => {
      // Rest first: if a moving finger is lifted, the browser goes on scrolling.
      await page.waitForTimeout(100)
      await send('touchEnd')
      await browser.detach()
    },
  }
}

/** Swipes once from the middle of an element, by `x` and `y` pixels. */
export async function swipe(page: Page, target: Locator, x: number, y: number): Promise<void> {
  const finger = await putFinger(page, target)
  await finger.moveBy(x, y)
  await finger.lift()
}

/** Opens a keyboard that covers the lower part of the screen. */
export const openKeyboard = (page: Page): Promise<void> =>
  page.evaluate(() => {
    Object.defineProperty(visualViewport, 'height', { value: 500 })
    visualViewport?.dispatchEvent(new Event('resize'))
  })

/** Stops the clock of the page, so that swipes and taps count as fast even if the machine is busy. */
export const setClock = (page: Page, time: number): Promise<void> =>
  page.evaluate((now) => void (performance.now = () => now), time)

/** The user changes to another app and comes back. `meanwhile` runs while this app is in the background. */
export async function lookElsewhere(page: Page, meanwhile = () => Promise.resolve()): Promise<void> {
  const setHidden = (hidden: boolean) =>
    page.evaluate((value) => {
      Object.defineProperty(document, 'hidden', { configurable: true, value })
      document.dispatchEvent(new Event('visibilitychange'))
    }, hidden)
  await setHidden(true)
  await meanwhile()
  await setHidden(false)
}
