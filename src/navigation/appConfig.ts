import type { PageOptions } from '@/navigation/pageTable'

export const appConfig = {
  name: 'Velmora',
  /** The login page. On a phone it also lies below the splash screen while the app starts. */
  entryPage: 'pages/appLogin/AppLogin',
  /** In ms. The timeout of requests, uploads and downloads that set none of their own. */
  networkTimeoutMs: 60_000,
}

/** For the options that a page doesn't set itself. */
export const windowDefaults: PageOptions = {
  navigationBarTitleText: appConfig.name,
  navigationBarBackgroundColor: '#FFFFFF',
  backgroundColor: '#f8f8f8',
  titleColor: '#000000',
  backButtonColor: '#333333',
}

interface TabItem {
  pagePath: string
  text: string
  icon: string
  selectedIcon: string
  hidden?: boolean
}

export const tabBarDefaults = {
  color: '#AAAAAA',
  selectedColor: 'var(--brand)',
  borderColor: '#dcdcdc',
  backgroundColor: '#ffffff',
  height: 50,
}

/**
 * Code refers to the tabs by their index, so a hidden tab stays in the list. The learning circle
 * is hidden until the server opens it.
 */
export const tabItems: readonly TabItem[] = [
  { pagePath: 'pages/index/Index', text: '首页', icon: 'house', selectedIcon: 'house-fill' },
  {
    pagePath: 'pages/home/swiperVideoList/SwiperVideoList',
    text: '视频',
    icon: 'play-circle',
    selectedIcon: 'play-circle-fill',
  },
  {
    pagePath: 'pages/circle/Circle',
    text: '学习圈',
    icon: 'users-three',
    selectedIcon: 'users-three-fill',
    hidden: true,
  },
  { pagePath: 'pages/mine/mine', text: '我的', icon: 'user-circle', selectedIcon: 'user-circle-fill' },
]
