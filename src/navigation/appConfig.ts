import type { PageOptions, PagePath } from './pageTable'

export const HOME_PAGE = 'pages/index/Index'

/** In the packaged app, this page also opens at every start, where the splash screen hides it. */
export const LOGIN_PAGE = 'pages/appLogin/AppLogin'

export const appConfig = {
  name: 'Velmora',
  /** For requests that set no timeout of their own. Uploads of large files get more time. */
  networkTimeoutMs: 60_000,
}

/** The title and colors of every page that doesn't set its own. */
export const defaultPageOptions: PageOptions = {
  navigationBarTitleText: appConfig.name,
  navigationBarBackgroundColor: '#FFFFFF',
  backgroundColor: '#f8f8f8',
  titleColor: '#000000',
  backButtonColor: '#333333',
}

/** Pages can replace the border and the background with `styleTabBar` in `tabBar.ts`. */
export const tabBarDefaults = {
  itemColor: '#AAAAAA',
  selectedItemColor: 'var(--brand)',
  borderColor: '#dcdcdc',
  backgroundColor: '#ffffff',
}

export interface TabItem {
  pagePath: PagePath
  text: string
  icon: string
  selectedIcon: string
  /** Whether the tab bar leaves the tab out. `setTabVisible` in `tabBar.ts` changes this while the app is running. */
  isHidden?: boolean
}

export const tabItems: readonly TabItem[] = [
  { pagePath: HOME_PAGE, text: '首页', icon: 'house', selectedIcon: 'house-fill' },
  {
    pagePath: 'pages/home/swiperVideoList/SwiperVideoList',
    text: '视频',
    icon: 'play-circle',
    selectedIcon: 'play-circle-fill',
  },
  // The learning circle. Its tab appears once the server has told the app that the circle is open.
  {
    pagePath: 'pages/circle/Circle',
    text: '学习圈',
    icon: 'users-three',
    selectedIcon: 'users-three-fill',
    isHidden: true,
  },
  { pagePath: 'pages/mine/mine', text: '我的', icon: 'user-circle', selectedIcon: 'user-circle-fill' },
]
