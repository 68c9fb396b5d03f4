import { reactive } from 'vue'
import { tabBarDefaults, tabItems } from './appConfig'

/** The current state of the tab bar. Changes last until the app is closed. */
export const tabBar = reactive({
  isVisible: true,
  backgroundColor: tabBarDefaults.backgroundColor,
  borderColor: tabBarDefaults.borderColor,
  items: tabItems.map((item) => ({ ...item })),
})

/** `services/circleTab.ts` shows and hides this tab. */
export const CIRCLE_TAB_INDEX = tabItems.findIndex(({ pagePath }) => pagePath === 'pages/circle/Circle')

export function setTabVisible(index: number, isVisible: boolean) {
  tabBar.items[index].isHidden = !isVisible
}

export function styleTabBar(backgroundColor: string, borderColor: string = tabBarDefaults.borderColor) {
  Object.assign(tabBar, { backgroundColor, borderColor })
}

export function setTabBarVisible(isVisible: boolean) {
  tabBar.isVisible = isVisible
}
