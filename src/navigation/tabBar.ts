import { reactive } from 'vue'
import { tabBar as asConfigured, tabItems } from './appConfig'

/** The tab bar as it stands now; changes last until the app ends. A hidden item keeps its index. */
export const tabBar = reactive({
  shown: true,
  background: asConfigured.backgroundColor,
  border: asConfigured.borderColor,
  items: tabItems.map((item) => ({ ...item })),
})

/** The learning circle's place, which the server opens and closes. */
export const CIRCLE_TAB = 2

export const showTabItem = (index: number, shown: boolean) => {
  tabBar.items[index].hidden = !shown
}
export const styleTabBar = (background: string, border: string = asConfigured.borderColor) => {
  Object.assign(tabBar, { background, border })
}
export const showTabBar = (shown: boolean) => {
  tabBar.shown = shown
}
