export {
  onBackPress,
  onHide,
  onLoad,
  onPageScroll,
  onPullDownRefresh,
  onReachBottom,
  onReady,
  onReturn,
  onShow,
  onTitleButton,
  onUnload,
  usePage,
  warnBeforeReload,
} from './pageHooks'
export {
  back,
  closePagesBelowTop,
  interceptBack,
  openPath,
  pressBack,
  push,
  relaunch,
  replace,
  switchTab,
} from './navigate'
export type { NavigationResult } from './navigationResult'
export type { GetReloadWarning, Page } from './page'
export { preload } from './pageCode'
export { buildLink, formatRoute, parseRoute, toQuery, type Params, type Query, type Route } from './route'
export { appBackHandlers, getCurrentPath, getOpenPages, getPageBelow, topPage } from './stack'
export { CIRCLE_TAB_INDEX, setTabBarVisible, setTabVisible, styleTabBar, tabBar } from './tabBar'
export { scrollPageTo, setTitle } from './window'
