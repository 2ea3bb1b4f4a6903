/**
 * The stack of open pages, kept in the browser's history. Covered pages are hidden, not destroyed, and keep their
 * scroll position. An open sheet adds a history entry, so that Back closes the sheet first.
 */
export {
  beginRefresh,
  onPageCover,
  onPageHide,
  onPageLoad,
  onPageRefresh,
  onPageScroll,
  onPageShow,
  onPageUnload,
  readPageAnew,
  untilInFront,
  useInFront,
  usePage,
  useVisible,
} from './hooks'
export {
  type PageInstance,
  pageKey,
  type PageOptions,
  type PageRoute,
  type PageSettings,
  PageUnreachable,
} from './instance'
export { openLayer } from './layers'
export {
  goBack,
  goBackOr,
  goBackTo,
  isPageComing,
  openPage,
  preparePage,
  redirectPage,
  relaunch,
  startPages,
} from './navigation'
export { scrollPageTo } from './scrollPageTo'
export { currentPage, onTopPageChange, pageDrawn, pageStack } from './stack'
