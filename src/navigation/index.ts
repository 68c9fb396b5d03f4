export {
  mayLose,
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
  type Loss,
  type Page,
} from './page'
export {
  back,
  closeCovered,
  currentRoute,
  holdsBack,
  openPath,
  pageBelow,
  pages,
  preload,
  pressBack,
  push,
  relaunch,
  replace,
  switchTab,
  topPage,
  type Outcome,
} from './stack'
export { parseRoute, queryOf, routeText, type Params, type Query, type Route } from './route'
export { CIRCLE_TAB, showTabBar, showTabItem, styleTabBar, tabBar } from './tabBar'
export { setTitle, scrollPageTo } from './window'
