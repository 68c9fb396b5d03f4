import type { PageOptions } from './pageTable'

export const HOME_PAGE = 'pages/index/Index'

export const appConfig = {
  name: 'Velmora',
  /** The login page. In the packaged app, it also opens behind the splash screen at every start. */
  entryPage: 'pages/appLogin/AppLogin',
  /** For requests that set no timeout of their own. Uploads of large files get more time. */
  networkTimeoutMs: 60_000,
}

/** The title and colors of every page that doesn't set its own. */
export const windowDefaults: PageOptions = {
  navigationBarTitleText: appConfig.name,
  navigationBarBackgroundColor: '#FFFFFF',
  backgroundColor: '#f8f8f8',
  titleColor: '#000000',
  backButtonColor: '#333333',
}

/** Pages can replace the border and the background, see `styleTabBar`. */
export const tabBarDefaults = {
  color: '#AAAAAA',
  selectedColor: 'var(--brand)',
  borderColor: '#dcdcdc',
  backgroundColor: '#ffffff',
}

export interface TabItem {
  pagePath: string
  text: string
  icon: string
  selectedIcon: string
  /** The tab is missing when the app starts. `setTabVisible` can show it. */
  hidden?: boolean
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
    hidden: true,
  },
  { pagePath: 'pages/mine/mine', text: '我的', icon: 'user-circle', selectedIcon: 'user-circle-fill' },
]
