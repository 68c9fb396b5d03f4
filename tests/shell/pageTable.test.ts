import { afterEach, expect, test, vi } from 'vitest'
import { appConfig, tabItems } from '@/navigation/appConfig'
import { getPageOptions, getPagePaths } from '@/navigation/pageTable'

const COURSE = 'pages/home/courseDetail/CourseDetail'

afterEach(() => vi.unstubAllGlobals())

test.each([
  { path: COURSE, options: { navigationBarTitleText: '课程详情', buttons: [{ icon: 'share' }] } },
  {
    path: 'pages/zarvic/exam/Exam',
    options: {
      navigationBarTitleText: '结业考试',
      navigationStyle: 'custom',
      backgroundColor: '#fcfbf9',
      navigationBarBackgroundColor: '#fcfbf9',
    },
  },
  {
    path: 'pages/zarvic/completion/Index',
    options: {
      navigationBarTitleText: '班级完成情况',
      navigationBarBackgroundColor: '#f8f7f4',
      backgroundColor: '#f8f7f4',
      enablePullDownRefresh: true,
    },
  },
  {
    path: 'pages/grow/newContrastDetail/NewContrastDetail',
    options: {
      navigationBarTitleText: '对比详情',
      navigationBarBackgroundColor: '#2CC8E0',
      titleColor: '#FFFFFF',
      backButtonColor: '#FFFFFF',
      buttons: [{ icon: 'share', color: '#FFFFFF' }],
    },
  },
  {
    path: 'pages/home/swiperVideoList/SwiperVideoList',
    options: { navigationBarTitleText: '视频', navigationStyle: 'custom', isExitPage: true, isTabBar: true },
  },
  { path: 'pages/live/replay', options: { navigationBarTitleText: '直播回放' } },
  { path: 'pages/home/receive/Receive', options: { navigationBarTitleText: '' } },
  { path: 'pages/home/newDayActivity/AllResult', options: {} },
])('returns the options of $path', ({ path, options }) => {
  expect(getPageOptions(path)).toEqual(options)
})

test.each(['/pages/live/replay', 'pages/live/Replay', 'pages/constructor/name'])(
  'returns nothing for %s, which is no page',
  (path) => {
    expect(getPageOptions(path)).toBeUndefined()
  },
)

test('starts with the entry page', () => {
  expect(getPagePaths()[0]).toBe(appConfig.entryPage)
})

test('marks the pages of the tab bar', () => {
  const tabPages = getPagePaths().filter((path) => getPageOptions(path)?.isTabBar)
  expect(tabPages.sort()).toEqual(tabItems.map(({ pagePath }) => pagePath).sort())
})

test('returns a copy of the options, which an open page may change', () => {
  vi.stubGlobal('structuredClone', undefined) // missing in old web views
  getPageOptions(COURSE)!.buttons!.pop()
  expect(getPageOptions(COURSE)!.buttons).toEqual([{ icon: 'share' }])
})
