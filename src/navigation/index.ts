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
  type Page,
  type GetReloadWarning,
} from './page'
export { preload } from './pageCode'
export {
  back,
  closePagesBelowTop,
  getCurrentRoute,
  interceptBack,
  openPath,
  getPageBelow,
  getOpenPages,
  pressBack,
  push,
  relaunch,
  replace,
  switchTab,
  topPage,
  type NavigationResult,
} from './stack'
export { buildLink, formatRoute, parseRoute, toQuery, type Params, type Query, type Route } from './route'
export { CIRCLE_TAB_INDEX, setTabBarVisible, setTabVisible, styleTabBar, tabBar } from './tabBar'
export { scrollPageTo, setTitle } from './window'
