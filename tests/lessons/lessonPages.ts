import { expect, type Page } from '@playwright/test'
import { getTopPage, tap } from '../support/pageActions.ts'

/** Lessons of the seed data that several tests use, and what users do on their pages. */

/** 睡前一小时，先让家慢下来: the first course of its column. It is free, and has a video, an audio recording and homework. */
export const FREE_COURSE_ID = 2001
/** The title of course 2002, which follows the free course, and isn't free itself. */
export const SECOND_COURSE_TITLE = '几点睡比睡多久更重要吗'
export const SECOND_COURSE_ID = 2002
/** A free course of the teacher with the id 102. */
export const TEACHER_COURSE_ID = 2041

export const getCoursePath = (courseId: number, moreQuery = '') =>
  `/pages/home/courseDetail/CourseDetail?courseId=${courseId}${moreQuery}`
export const TEACHER_COURSE_PATH = getCoursePath(TEACHER_COURSE_ID, '&teacher=102')

/** Expects that the top page shows the lesson with this title. */
export const expectLesson = (page: Page, title: string) =>
  expect(getTopPage(page).getByRole('heading', { level: 1, name: title })).toBeVisible()

/** The homework below a course, or the messages below other lessons. They are loaded when they come into view. */
export const scrollToMessages = (page: Page, heading: '学员作业' | '用户留言') =>
  getTopPage(page).getByRole('heading', { name: heading }).scrollIntoViewIfNeeded()

/** The video of the lesson. The text below can contain further videos. */
export const getVideo = (page: Page) => getTopPage(page).locator('video').first()
export const getVideoTime = (page: Page) => getVideo(page).evaluate((video: HTMLVideoElement) => video.currentTime)
export const isVideoPaused = (page: Page) => getVideo(page).evaluate((video: HTMLVideoElement) => video.paused)

/** Starts the video, and then jumps almost to its end. */
export async function watchVideoToEnd(page: Page) {
  await tap(page, '播放视频')
  await expect.poll(() => getVideoTime(page)).toBeGreaterThan(0)
  await getVideo(page).evaluate((video: HTMLVideoElement) => {
    video.currentTime = video.duration - 0.2
  })
}

/** Scrolls the top page to a position in CSS pixels. A position below the end stands for the end. */
export const scrollTo = (page: Page, top: number) =>
  getTopPage(page)
    .locator('.scroller')
    .evaluate((scroller, position) => {
      scroller.scrollTop = position
    }, top)
export const PAGE_END = 99_999
