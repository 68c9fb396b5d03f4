/** The options of the app's pages, such as titles and buttons, which are in the page table. */

import { afterEach, expect, test, vi } from 'vitest'
import { LOGIN_PAGE, tabItems } from '@/navigation/appConfig'
import { getPageOptions, getPagePaths } from '@/navigation/pageTable'

const COURSE_PAGE = 'pages/home/courseDetail/CourseDetail'

afterEach(() => vi.unstubAllGlobals())

// One page for each way of writing options in the page table. If you change the options of one of these pages, change
// them here, too.
test.each([
  {
    feature: 'a share button',
    path: COURSE_PAGE,
    options: { navigationBarTitleText: '课程详情', buttons: [{ icon: 'share' }] },
  },
  {
    feature: 'a title bar of its own',
    path: 'pages/zarvic/exam/Exam',
    options: {
      navigationBarTitleText: '结业考试',
      navigationStyle: 'custom',
      backgroundColor: '#fcfbf9',
      navigationBarBackgroundColor: '#fcfbf9',
    },
  },
  {
    feature: 'a background color and pull-to-refresh',
    path: 'pages/zarvic/completion/Index',
    options: {
      navigationBarTitleText: '班级完成情况',
      navigationBarBackgroundColor: '#f8f7f4',
      backgroundColor: '#f8f7f4',
      enablePullDownRefresh: true,
    },
  },
  {
    feature: 'white text on a colored bar',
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
    feature: 'a tab',
    path: 'pages/home/swiperVideoList/SwiperVideoList',
    options: { navigationBarTitleText: '视频', navigationStyle: 'custom', isExitPage: true, isTabBar: true },
  },
  { feature: 'only a title', path: 'pages/live/replay', options: { navigationBarTitleText: '直播回放' } },
  { feature: 'an empty title', path: 'pages/home/receive/Receive', options: { navigationBarTitleText: '' } },
  { feature: 'no options', path: 'pages/home/newDayActivity/AllResult', options: {} },
])('getPageOptions returns the options of a page with $feature', ({ path, options }) => {
  expect(getPageOptions(path)).toEqual(options)
})

test.each([
  '/pages/live/replay',
  'pages/live/Replay',
  // Every object has a `constructor` with a `name`, so a lookup in plain objects would find this one.
  'pages/constructor/name',
])('getPageOptions returns nothing for %s, which isn’t a page', (path) => {
  expect(getPageOptions(path)).toBeUndefined()
})

test('the login page is the first in the table', () => {
  expect(getPagePaths()[0]).toBe(LOGIN_PAGE)
})

test('the options say which pages are in the tab bar', () => {
  const tabPages = getPagePaths().filter((path) => getPageOptions(path)?.isTabBar)
  expect(tabPages.sort()).toEqual(tabItems.map(({ pagePath }) => pagePath).sort())
})

test('getPageOptions returns a copy of the options, which an open page may change', () => {
  // Old web views lack `structuredClone`, so the copy must not need it.
  vi.stubGlobal('structuredClone', undefined)
  const options = getPageOptions(COURSE_PAGE)!
  options.buttons!.pop()
  expect(getPageOptions(COURSE_PAGE)!.buttons).toEqual([{ icon: 'share' }])
})
