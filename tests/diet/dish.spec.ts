import { FORUM } from '../../server/database/circle/forums.ts'
import { getVisiblePosts } from '../../server/database/circle/posts.ts'
import { addPhotos } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { expectText, getButton, getTopPage, tap, tapContaining } from '../support/pageActions.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' }, os: 'ios' })

test('the user publishes a dish after a failed upload and a rejected text', async ({ startApp, server, getToasts }) => {
  test.slow()
  const page = await startApp({ path: '/pages/dietPlan/dietHome/DietHome', user: 'newUser' })
  let uploadCount = 0
  page.on('request', (request) => {
    if (request.method() === 'POST' && request.url().includes('/upload/oss')) uploadCount++
  })
  await tap(page, '记录饮食')
  await tapContaining(page, '传作品')
  const textField = getTopPage(page).getByRole('textbox')

  // The first upload fails.
  await textField.fill('包治百病的蛋炒饭')
  await addPhotos(page, 2)
  await expect(getButton(page, '删除图片2')).toBeVisible()
  server.overrideNextResponse('getAliOssSignature', { status: 500 })
  await tap(page, '发布')
  await expect.poll(getToasts).toContain('上传失败')

  // The server rejects the text, and the page marks the forbidden words.
  await tap(page, '发布')
  await tap(page, /包治百病/)
  await textField.fill('蛋炒饭\n很香')
  await tap(page, '删除图片1')
  await addPhotos(page, 2)
  await expect(getButton(page, '删除图片3')).toBeVisible()
  await tap(page, '发布')

  await tap(page, '查看作品')
  await expectText(page, '蛋炒饭')
  const post = getVisiblePosts(server.db).at(-1)!
  expect(post.forumId).toBe(FORUM.DIET)
  expect(post.content).toBe('蛋炒饭\r\n很香')
  expect(new Set(post.images).size).toBe(3)
  expect(uploadCount, 'each photo is uploaded once').toBe(4)
})
