import { reactive } from 'vue'
import { tabBarDefaults, tabItems } from './appConfig'

/** The current state of the tab bar. Changes last until the app is closed. */
export const tabBar = reactive({
  isVisible: true,
  background: tabBarDefaults.backgroundColor,
  border: tabBarDefaults.borderColor,
  items: tabItems.map((item) => ({ ...item })),
})

/** The learning circle's tab. The server decides whether it is shown. */
export const CIRCLE_TAB_INDEX = 2

export function setTabVisible(index: number, isVisible: boolean) {
  tabBar.items[index].hidden = !isVisible
}

export function styleTabBar(background: string, border: string = tabBarDefaults.borderColor) {
  tabBar.background = background
  tabBar.border = border
}

export function setTabBarVisible(isVisible: boolean) {
  tabBar.isVisible = isVisible
}
