import type { PageOptions } from '@/navigation/pageTable'

export const appConfig = {
  name: 'Velmora',
  entryPage: 'pages/appLogin/AppLogin',
  /** In ms, for requests, uploads and downloads that set no limit of their own. */
  networkTimeout: 60_000,
}

/** A page's own options replace these one by one. */
export const windowDefaults: PageOptions = {
  navigationBarTitleText: appConfig.name,
  navigationBarBackgroundColor: '#FFFFFF',
  backgroundColor: '#f8f8f8',
  titleColor: '#000000',
  backColor: '#333333',
}

interface TabItem {
  pagePath: string
  text: string
  icon: string
  selectedIcon: string
  hidden?: boolean
}

export const tabBar = {
  color: '#AAAAAA',
  selectedColor: 'var(--brand)',
  borderColor: '#dcdcdc',
  backgroundColor: '#ffffff',
  height: 50,
}

/** Addressed by index, so a hidden item keeps its place. The circle waits for the server to open it. */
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
