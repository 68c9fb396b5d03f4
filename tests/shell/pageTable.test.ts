import { expect, it, vi } from 'vitest'
import { appConfig, tabItems } from '@/navigation/appConfig'
import { getPageOptions, pagePaths } from '@/navigation/pageTable'

it.each([
  ['pages/home/courseDetail/CourseDetail', { navigationBarTitleText: '课程详情', buttons: [{ icon: 'share' }] }],
  [
    'pages/zarvic/exam/Exam',
    {
      navigationBarTitleText: '结业考试',
      navigationStyle: 'custom',
      backgroundColor: '#fcfbf9',
      navigationBarBackgroundColor: '#fcfbf9',
    },
  ],
  [
    'pages/zarvic/completion/Index',
    {
      navigationBarTitleText: '班级完成情况',
      navigationBarBackgroundColor: '#f8f7f4',
      backgroundColor: '#f8f7f4',
      enablePullDownRefresh: true,
    },
  ],
  [
    'pages/grow/newContrastDetail/NewContrastDetail',
    {
      navigationBarTitleText: '对比详情',
      navigationBarBackgroundColor: '#2CC8E0',
      titleColor: '#FFFFFF',
      backButtonColor: '#FFFFFF',
      buttons: [{ icon: 'share', color: '#FFFFFF' }],
    },
  ],
  [
    'pages/home/swiperVideoList/SwiperVideoList',
    { navigationBarTitleText: '视频', navigationStyle: 'custom', isExitPage: true, isTabBar: true },
  ],
  ['pages/live/replay', { navigationBarTitleText: '直播回放' }],
  ['pages/home/receive/Receive', { navigationBarTitleText: '' }],
  ['pages/home/newDayActivity/AllResult', {}],
  ['/pages/live/replay', undefined],
  ['pages/live/Replay', undefined],
  ['pages/constructor/name', undefined],
])('%s', (path, options) => {
  expect(getPageOptions(path)).toEqual(options)
})

it('has the entry page first, and as tab pages those of the tab bar', () => {
  expect(pagePaths()[0]).toBe(appConfig.entryPage)
  expect(
    pagePaths()
      .filter((path) => getPageOptions(path)?.isTabBar)
      .sort(),
  ).toEqual(tabItems.map((item) => item.pagePath).sort())
})

it('keeps the table when an open page changes its title bar, also in an old web view', () => {
  vi.stubGlobal('structuredClone', undefined)
  const path = 'pages/home/courseDetail/CourseDetail'
  getPageOptions(path)!.buttons!.pop()
  expect(getPageOptions(path)!.buttons).toEqual([{ icon: 'share' }])
  vi.unstubAllGlobals()
})
