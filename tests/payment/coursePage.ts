/** How browser tests buy a course on its page. */

import type { Page } from '@playwright/test'
import { tapOnScreen } from '../support/pageActions.ts'

export const COURSE_ID = 2043
export const OTHER_COURSE_ID = 2044

/** A column is a series of courses that is also sold as a whole. This one contains both courses. */
export const COLUMN_ID = 21
export const getCoursePath = (courseId: number) => `/pages/home/courseDetail/CourseDetail?courseId=${courseId}`
export const START_ON_COURSE = { path: getCoursePath(COURSE_ID), user: 'customer' } as const

/**
 * Returns the button on the page that was opened last. After a purchase, a new page of the course replaces the old one,
 * and for a moment the document contains both.
 */
export const getButtonOnLastPage = (page: Page, name: string) => page.getByRole('button', { name }).last()
export const getCourseButton = (page: Page) => getButtonOnLastPage(page, '单篇购买')

/** Returns the popup that shows the buyer's teaching assistant once after a purchase. */
export const getAssistantPopup = (page: Page) => page.getByRole('dialog', { name: '购买成功' })

/** Goes from the page of the course to the payment app or, with the method "快捷支付", to the page for bank cards. */
export async function orderCourse(page: Page, paymentMethod?: string) {
  await getCourseButton(page).click()
  if (paymentMethod) await page.getByRole('radio', { name: paymentMethod }).click()
  await tapOnScreen(page, '立即支付')
}
