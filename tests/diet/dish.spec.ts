import { FORUM } from '../../server/database/circle/forums.ts'
import { getVisiblePosts } from '../../server/database/circle/posts.ts'
import { addPhotos } from '../support/album.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getButton, getTopPage, tap, tapContaining } from '../support/pageActions.ts'

// Most browser tests run on Android, these on iOS.
test.use({ ...WITHOUT_ANIMATIONS, os: 'ios' })

/** "Fried rice that cures every disease." The server forbids the words "包治百病". */
const FORBIDDEN_TEXT = '包治百病的蛋炒饭'

test('the user publishes a dish after a failed upload and a rejected text', async ({ startApp, server, getToasts }) => {
  test.slow() // The journey has many steps.
  const page = await startApp({ path: '/pages/dietPlan/dietHome/DietHome', user: 'newUser' })
  await tap(page, '记录饮食')
  await tapContaining(page, '传作品')
  const textField = getTopPage(page).getByRole('textbox')

  await test.step('the upload fails', async () => {
    await textField.fill(FORBIDDEN_TEXT)
    await addPhotos(page, 2)
    await expect(getButton(page, '删除图片2')).toBeVisible()
    // Without this signature, the app can't upload anything.
    server.overrideNextResponse('getAliOssSignature', { status: 500 })
    await tap(page, '发布')
    await expect.poll(getToasts).toContain('上传失败')
  })

  await test.step('the server rejects the text', async () => {
    await tap(page, '发布')
    // The app marks the forbidden words. The marked text is a button, which covers the text field until it is tapped.
    await tap(page, /包治百病/)
  })

  await test.step('the user publishes another text and other photos', async () => {
    await textField.fill('蛋炒饭\n很香')
    await tap(page, '删除图片1')
    await addPhotos(page, 2)
    await expect(getButton(page, '删除图片3')).toBeVisible()
    await tap(page, '发布')
    await tap(page, '查看作品1')
    await expectText(page, '蛋炒饭')
    const post = getVisiblePosts(server.db).at(-1)!
    expect(post.forumId).toBe(FORUM.DIET)
    // The app sends line breaks as \r\n.
    expect(post.content).toBe('蛋炒饭\r\n很香')
    expect(post.images).toHaveLength(3)
    expect(new Set(post.images).size, 'the photos are different').toBe(3)
    // The user has picked 2 photos, deleted one of them after the upload, and picked 2 more.
    const uploads = server.requests.filter(({ path }) => path.startsWith('/upload/oss'))
    expect(uploads, 'each photo is uploaded once').toHaveLength(4)
  })
})
