/**
 * The stack of open pages, carried by the browser's history. Covered pages stay alive and hidden, and keep their
 * place. An open sheet has a history entry of its own, so that Back closes it first.
 */
export {
  onAppShow,
  onPageCover,
  onPageHide,
  onPageLoad,
  onPageScroll,
  onPageShow,
  onPageUnload,
  onReachBottom,
  readPageAnew,
  useInFront,
  usePage,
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
