import { goBack as closePage, currentPage, pageStack } from '@/platform/pages'
import { leaveFor, mayDiscard } from '../unsaved'

interface BackHandlers {
  /** Called first. The page stays open unless this returns true. */
  beforeBack?: () => boolean | Promise<boolean>
  /** Called instead of closing the page. If this returns false, the page is closed nevertheless. */
  backAction?: () => unknown
}

const homePage = '/pages/home/index'

/** Returns two functions that leave the page: `goBack`, for the back button and the swipe, and `goHome`. */
export function useBackFlow(page: BackHandlers, isInFront: () => boolean) {
  let leaving = false

  async function goBack(): Promise<void> {
    if (leaving) return
    leaving = true
    try {
      if (page.beforeBack && !(await page.beforeBack())) return
      if (!isInFront()) return
      if (page.backAction && page.backAction() !== false) return
      if (pageStack().length < 2) return await leaveFor(homePage)
      if ((await mayDiscard(currentPage()?.unsaved)) && isInFront()) await closePage()
    } finally {
      leaving = false
    }
  }

  async function goHome(): Promise<void> {
    if (page.beforeBack && !(await page.beforeBack())) return
    await leaveFor(homePage)
  }

  return { goBack, goHome }
}
