/** The lessons that several browser tests use, and functions for the pages of lessons. */

import { expect, type Page } from '@playwright/test'
import { getTopPage, tap } from '../support/pageActions.ts'

/** The first course of its column. It is free, and has a video, an audio recording and homework. */
export const FREE_COURSE_ID = 2001

/** The course after the free one. Users have to buy it. */
export const SECOND_COURSE_ID = 2002
export const SECOND_COURSE_TITLE = '几点睡比睡多久更重要吗'

/** A free course of the teacher with the id 102. */
export const TEACHER_COURSE_ID = 2041

export const getCoursePath = (courseId: number) => `/pages/home/courseDetail/CourseDetail?courseId=${courseId}`
export const TEACHER_COURSE_PATH = `${getCoursePath(TEACHER_COURSE_ID)}&teacher=102`

/** Expects that the top page shows the lesson with this title. */
export const expectLesson = (page: Page, title: string) =>
  expect(getTopPage(page).getByRole('heading', { level: 1, name: title })).toBeVisible()

/** Scrolls to the homework below a course, or to the messages below another lesson. */
export const scrollToMessages = (page: Page, heading: '学员作业' | '用户留言') =>
  getTopPage(page).getByRole('heading', { name: heading }).scrollIntoViewIfNeeded()

/** Returns the video of the lesson. The text below it can contain further videos. */
export const getVideo = (page: Page) => getTopPage(page).locator('video').first()
export const getVideoTime = (page: Page) => getVideo(page).evaluate((video: HTMLVideoElement) => video.currentTime)
export const isVideoPaused = (page: Page) => getVideo(page).evaluate((video: HTMLVideoElement) => video.paused)

/** Starts the video, and jumps to its last moment. The video ends shortly after this function has returned. */
export async function skipToVideoEnd(page: Page) {
  await tap(page, '播放视频')
  await expect.poll(() => getVideoTime(page)).toBeGreaterThan(0)
  await getVideo(page).evaluate((video: HTMLVideoElement) => {
    video.currentTime = video.duration - 0.2
  })
}

/** A position for `scrollTo`. No page is that long, so the browser stops at the end. */
export const PAGE_END = 99_999

/** Scrolls the top page to a position in CSS pixels. */
export const scrollTo = (page: Page, top: number) =>
  getTopPage(page)
    .locator('.scroller')
    .evaluate((scroller, position) => {
      scroller.scrollTop = position
    }, top)
