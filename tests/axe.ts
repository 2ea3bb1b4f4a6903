import { createRequire } from 'node:module'
import { expect, type Page } from '@playwright/test'
import type axe from 'axe-core'

const script = createRequire(import.meta.url).resolve('axe-core/axe.min.js')

/** Checks what the page shows now against the accessibility rules, contrast included. */
export async function expectNoViolations(page: Page): Promise<void> {
  await page.addScriptTag({ path: script })
  const violations = await page.evaluate(async () => {
    // Wait for animations to end: the contrast of elements that are fading in can't be measured yet.
    const passing = document
      .getAnimations()
      .filter((motion) => motion.effect?.getTiming().iterations !== Infinity)
    await Promise.allSettled(passing.map((motion) => motion.finished))
    const { violations } = await (window as unknown as { axe: typeof axe }).axe.run()
    return violations.map(({ id, help, nodes }) => ({
      rule: `${id}: ${help}`,
      elements: nodes.map(({ html, failureSummary }) => `${html}\n${failureSummary}`),
    }))
  })
  expect(violations).toEqual([])
}
