/** What browser tests do with the short videos, which fill the screen one at a time. */

import type { Page } from '@playwright/test'
import { expect } from '../support/app.ts'
import { getTopPage } from '../support/pageActions.ts'
import { swipe } from '../support/swipe.ts'

export const VIDEO_TAB_PATH = '/pages/home/swiperVideoList/SwiperVideoList'

/**
 * Some videos of the seed data, with the ids and titles that they have in `shortVideoSeeds.ts`. The video tab normally
 * starts with `bedtime`, and `breakfast` follows.
 */
export const VIDEOS = {
  bedtime: { id: 7001, title: '每晚同样的三件事，孩子自己就困了' },
  breakfast: { id: 7002, title: '十分钟端上桌的早餐，照着做就行' },
  cryingChild: { id: 7003, title: '孩子大哭的时候，先抱抱，再说话' },
  outdoors: { id: 7004, title: '最便宜的护眼办法，就在门外' },
  exercise: { id: 7005, title: '客厅里的体能课，爸爸带着做' },
  /** A highlight of a past class. */
  kite: { id: 7503, title: '第九天的作业：带孩子去放风筝' },
}
type SeedVideo = (typeof VIDEOS)[keyof typeof VIDEOS]

/** Returns what another page puts in local storage before it opens the video tab with this video. */
export const startWithVideo = ({ id }: SeedVideo) => ({ skip_videoList_videoId: id })

/** Returns what is in local storage after a tap on a notification about a comment on this video. */
export const startWithComment = (video: SeedVideo, commentId: number) => ({
  ...startWithVideo(video),
  skip_videoList_commentId: commentId,
})

/** The video on screen. Its neighbors are in the document, too, but they are inert. */
const getCurrentVideo = (page: Page) => getTopPage(page).locator('.pager article:not([inert])')
export const expectCurrentVideo = (page: Page, { title }: SeedVideo) =>
  expect(getCurrentVideo(page)).toContainText(title)

/** One of the buttons beside the current video: 点赞, 评论, 收藏 or 分享. */
export const getVideoButton = (page: Page, name: string) =>
  getCurrentVideo(page).getByRole('button', { name, exact: true })

/** Swipes upwards, over more than a third of the screen. */
export const swipeToNextVideo = (page: Page) => swipe(page, { x: 150, y: 560 }, { x: 150, y: 250 })

export async function expectVideoPlays(page: Page) {
  const video = getTopPage(page).locator('video')
  // The browser may show the first frames before it has loaded enough to play on.
  const isPlaying = () => video.evaluate((element: HTMLVideoElement) => !element.paused && element.currentTime > 0.3)
  await expect.poll(isPlaying, { timeout: 20_000 }).toBe(true)
}

/** Expects that the user has paused the video. One that is still loading doesn't count. */
export async function expectVideoPaused(page: Page) {
  const player = getTopPage(page).locator('.pager .player')
  await expect(player.locator('button')).toHaveAttribute('aria-label', '播放')
  await expect(player.locator('video')).toHaveJSProperty('paused', true)
}

/** Comments need at least 100 characters. */
export const VALID_COMMENT = '今天早上照着做了一遍，孩子自己打鸡蛋，吃得比平时都香。'.repeat(4)
