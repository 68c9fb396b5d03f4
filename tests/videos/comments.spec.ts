import { getUsers, getSeedUser } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { tapAnywhere } from '../support/pageActions.ts'
import { expectCurrentVideo, getVideoButton, LONG_COMMENT, VIDEO_TAB_PATH } from './feedActions.ts'

test('a notification opens the comments at its comment, where a moderator can shield and feature texts', async ({
  startApp,
  server,
}) => {
  test.slow()
  const page = await startApp({
    path: VIDEO_TAB_PATH,
    user: 'main',
    localStorage: { skip_videoList_videoId: 7001, skip_videoList_commentId: 97002 },
  })
  const comment = page.getByRole('dialog', { name: '评论' }).getByRole('article').first()
  await expect(comment).toContainText('说个反面教材')
  await expect(comment.getByRole('button', { name: '收起' })).toBeVisible()

  // A right click replaces the long press of a finger.
  const LONG_PRESS = { button: 'right' } as const
  await comment.getByText('被说中了').click(LONG_PRESS)
  await page.getByRole('menuitem', { name: '屏蔽' }).click()
  await tapAnywhere(page, '确认')
  await expect(comment.getByRole('button', { name: '回复' })).toContainText('1')

  await comment.locator('.face').click(LONG_PRESS)
  await page.getByRole('menuitem', { name: '精选' }).click()
  await expect(comment.getByRole('heading')).toContainText('精选')

  // All users can complain about a comment by phone.
  await comment.getByText('说个反面教材').click(LONG_PRESS)
  await page.getByRole('menuitem', { name: '投诉' }).click()
  await expect(page.getByRole('dialog', { name: '联系电话' })).toContainText('400')
  expect(server.errors).toEqual([])
})

test.describe('on iOS, where guests can use the tabs', () => {
  test.use({ os: 'ios' })

  test('a comment is kept while the user logs in again, and so is the current video', async ({ startApp, server }) => {
    const page = await startApp({
      path: VIDEO_TAB_PATH,
      user: 'main',
      localStorage: { skip_videoList_videoId: 7003 },
    })
    await expectCurrentVideo(page, '孩子大哭的时候')
    await getVideoButton(page, '评论').click()
    await tapAnywhere(page, '说点什么吧~')
    const commentField = page.getByRole('textbox', { name: '评论内容' })
    await commentField.fill(LONG_COMMENT)
    getUsers(server.db).tokens.clear()
    await tapAnywhere(page, '发布')
    await expect(page).toHaveURL(/AppLogin/)

    await logIn(page, server, getSeedUser(server.db, 'main').telephone)
    await expect(commentField).toHaveValue(LONG_COMMENT)
    await tapAnywhere(page, '发布')
    await expect(commentField).toBeHidden()
    await tapAnywhere(page, '关闭')
    await expectCurrentVideo(page, '孩子大哭的时候')
  })
})
