import { FORUM } from '../../server/database/circle/forums.ts'
import { getVisiblePosts } from '../../server/database/circle/posts.ts'
import { addPhotos } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { expectText, getButton, getTopPage, tap, tapContaining } from '../support/pageActions.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' }, os: 'ios' })

test('the user publishes a dish after a failed upload and a rejected text', async ({ startApp, server, getToasts }) => {
  test.slow()
  const page = await startApp({ path: '/pages/dietPlan/dietHome/DietHome', user: 'newUser' })
  await tap(page, '记录饮食')
  await tapContaining(page, '传作品')
  const textField = getTopPage(page).getByRole('textbox')

  let uploadCount = 0
  page.on('request', (request) => {
    if (request.method() === 'POST' && request.url().includes('/upload/oss')) uploadCount++
  })

  await test.step('the upload fails', async () => {
    await textField.fill('包治百病的蛋炒饭')
    await addPhotos(page, 2)
    await expect(getButton(page, '删除图片2')).toBeVisible()
    server.overrideNextResponse('getAliOssSignature', { status: 500 })
    await tap(page, '发布')
    await expect.poll(getToasts).toContain('上传失败')
  })

  await test.step('the server rejects the text', async () => {
    await tap(page, '发布')
    // The text with the marked words replaces the input until the user taps it.
    await tap(page, /包治百病/)
  })

  await test.step('the user publishes another text and other photos', async () => {
    await textField.fill('蛋炒饭\n很香')
    await tap(page, '删除图片1')
    await addPhotos(page, 2)
    await expect(getButton(page, '删除图片3')).toBeVisible()
    await tap(page, '发布')
    await tap(page, '查看作品')
    await expectText(page, '蛋炒饭')
    const post = getVisiblePosts(server.db).at(-1)!
    expect(post.forumId).toBe(FORUM.DIET)
    // The app sends line breaks as \r\n.
    expect(post.content).toBe('蛋炒饭\r\n很香')
    expect(post.images).toHaveLength(3)
    expect(new Set(post.images).size, 'the photos are different').toBe(3)
    // The user has picked 2 photos, deleted one of them after the upload, and picked 2 more.
    expect(uploadCount, 'each photo is uploaded once').toBe(4)
  })
})
