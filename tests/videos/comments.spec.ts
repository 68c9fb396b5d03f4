/** The comments on short videos. */

import type { Page } from '@playwright/test'
import { getLoginTokens, getSeedUser } from '../../server/core/users.ts'
import { expect, test, type StartOptions } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { tapOnScreen } from '../support/pageActions.ts'
import {
  expectCurrentVideo,
  getVideoButton,
  startWithComment,
  startWithVideo,
  VALID_COMMENT,
  VIDEO_TAB_PATH,
  VIDEOS,
} from './feedActions.ts'

/** The options of a click that takes the place of a long press. On a computer, this is a right click. */
const LONG_PRESS = { button: 'right' } as const

/** A comment on `VIDEOS.bedtime` in the seed data. It has two replies, and its author isn't the user `main`. */
const COMMENT = { id: 97_002, text: '说个反面教材', firstReply: '被说中了' }

/** Starts the app as if the user had tapped a notification about `COMMENT`. The user `main` is a moderator. */
async function openNotifiedComment(startApp: (options: StartOptions) => Promise<Page>) {
  const page = await startApp({
    path: VIDEO_TAB_PATH,
    user: 'main',
    localStorage: startWithComment(VIDEOS.bedtime, COMMENT.id),
  })
  const firstComment = page.getByRole('dialog', { name: '评论' }).getByRole('article').first()
  await expect(firstComment).toContainText(COMMENT.text)
  // All replies are shown, so there is a button to collapse them.
  await expect(firstComment.getByRole('button', { name: '收起' })).toBeVisible()
  return { page, comment: firstComment }
}

test('a notification opens its comment with all replies, and a long press on the text offers a complaint', async ({
  startApp,
  server,
}) => {
  const { page, comment } = await openNotifiedComment(startApp)
  await comment.getByText(COMMENT.text).click(LONG_PRESS)
  await page.getByRole('menuitem', { name: '投诉' }).click()
  // The user complains by phone.
  await expect(page.getByRole('dialog', { name: '联系电话' })).toContainText('400')
  expect(server.errors).toEqual([])
})

test('a moderator can hide replies and feature comments', async ({ startApp, server }) => {
  const { page, comment } = await openNotifiedComment(startApp)
  await comment.getByText(COMMENT.firstReply).click(LONG_PRESS)
  await page.getByRole('menuitem', { name: '屏蔽' }).click()
  await tapOnScreen(page, '确认')
  // This button shows the number of replies.
  await expect(comment.getByRole('button', { name: '回复' })).toContainText(/\b1\b/)

  const avatar = comment.locator('.avatar')
  await avatar.click(LONG_PRESS)
  await page.getByRole('menuitem', { name: '精选' }).click()
  await expect(comment.getByRole('heading')).toContainText('精选')
  expect(server.errors).toEqual([])
})

test('a comment with forbidden words can be corrected and sent again, and its HTML is shown as text', async ({
  startApp,
}) => {
  const page = await startApp({
    path: VIDEO_TAB_PATH,
    user: 'customer',
    localStorage: startWithVideo(VIDEOS.breakfast),
  })
  await expectCurrentVideo(page, VIDEOS.breakfast)
  await getVideoButton(page, '评论').click()
  await expect(page.getByText('1条评论')).toBeVisible()
  await tapOnScreen(page, '说点什么吧~')
  const commentField = page.getByRole('textbox', { name: '评论内容' })
  await commentField.fill(`${VALID_COMMENT}加微信`)
  await tapOnScreen(page, '发布')
  await page.getByRole('button', { name: /加微信.*点击修改/s }).click()
  await expect(commentField).toHaveValue(`${VALID_COMMENT}加微信`)

  await commentField.fill(`<b>${VALID_COMMENT}`)
  await tapOnScreen(page, '发布')
  await expect(page.getByText('2条评论')).toBeVisible()
  await expect(page.getByText('<b>今天早上')).toBeVisible()
  await tapOnScreen(page, '关闭')
  await expect(getVideoButton(page, '评论')).toContainText('2')
})

// Guests may use the video tab on iOS, so it stays open behind the login page.
test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('an unsent comment and the current video are kept while the user logs in again', async ({
    startApp,
    server,
  }) => {
    const page = await startApp({
      path: VIDEO_TAB_PATH,
      user: 'main',
      localStorage: startWithVideo(VIDEOS.cryingChild),
    })
    await expectCurrentVideo(page, VIDEOS.cryingChild)
    await getVideoButton(page, '评论').click()
    await tapOnScreen(page, '说点什么吧~')
    const commentField = page.getByRole('textbox', { name: '评论内容' })
    await commentField.fill(VALID_COMMENT)
    // The login expires before the comment is sent.
    getLoginTokens(server.db).clear()
    await tapOnScreen(page, '发布')
    await expect(page).toHaveURL(/AppLogin/)

    await logIn(page, server, getSeedUser(server.db, 'main').telephone)
    await expect(commentField).toHaveValue(VALID_COMMENT)
    await tapOnScreen(page, '发布')
    await expect(commentField).toBeHidden()
    await tapOnScreen(page, '关闭')
    await expectCurrentVideo(page, VIDEOS.cryingChild)
  })
})
