import type { Page } from '@playwright/test'
import { expect } from '../support/app.ts'
import { getTopPage } from '../support/pageActions.ts'

/** What browser tests do with the short videos, which fill the screen one at a time. */

export const VIDEO_TAB_PATH = '/pages/home/swiperVideoList/SwiperVideoList'

/** The video on screen. Its neighbors are in the document, too, but they are inert. */
const getCurrentVideo = (page: Page) => getTopPage(page).locator('.pager article:not([inert])')
export const expectCurrentVideo = (page: Page, title: string) => expect(getCurrentVideo(page)).toContainText(title)
/** One of the buttons beside the current video: 点赞, 评论, 收藏 or 分享. */
export const getVideoButton = (page: Page, name: string) =>
  getCurrentVideo(page).getByRole('button', { name, exact: true })

const isPlaying = (page: Page) =>
  getTopPage(page)
    .locator('video')
    .evaluate((video: HTMLVideoElement) => !video.paused && video.currentTime > 0.3)
const expectPlaying = (page: Page, expected: boolean) =>
  expect.poll(() => isPlaying(page), { timeout: 20_000 }).toBe(expected)
export const expectVideoPlays = (page: Page) => expectPlaying(page, true)
export const expectVideoPaused = (page: Page) => expectPlaying(page, false)

/** A text that is long enough for a comment. */
export const LONG_COMMENT = '今天早上照着做了一遍，孩子自己打鸡蛋，吃得比平时都香。'.repeat(4)
