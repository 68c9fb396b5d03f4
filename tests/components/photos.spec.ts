/*
 * Checks that a post can't be sent while its photos are still being prepared, once for a browser
 * and once for the packaged app. Each maker replaces the step that prepares a photo with one that
 * puts a function into the page's global `ready` queue. The test then calls these functions one at
 * a time, and so decides when each photo is finished.
 */
import type { Page } from '@playwright/test'
import { createPhoto, pickFromAlbum } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { getButton, getTopPage, getSentFields, tap } from '../support/pageActions.ts'
import { ALBUM_ALLOWED } from '../support/pictures.ts'

/** Each makes two photos ready when it is told to: `ready.shift()()`. */
const makers = {
  async browser(page: Page) {
    await page.evaluate(() => {
      const { toBlob } = HTMLCanvasElement.prototype
      // A `function` and not an arrow function, because `this` has to be the canvas on which the
      // original is called later.
      HTMLCanvasElement.prototype.toBlob = function (...how) {
        ready.push(() => toBlob.apply(this, how))
      }
    })
    await pickFromAlbum(page, [createPhoto('a'), createPhoto('b')])
  },
  async 'packaged app'(page: Page) {
    await page.evaluate(
      (bytes) => {
        const path = () => URL.createObjectURL(new Blob([new Uint8Array(bytes)]))
        // Answers by function name. For a name that isn't listed, `call` resolves to undefined.
        const answers: Record<string, (name: string) => unknown> = {
          systemInfo: () => ({ system: 'Android 14' }),
          pickMedia: () => ['a', 'b'],
          prepareMedia: (name) =>
            new Promise((done) => ready.push(() => done({ path: path(), name, size: 1, type: '' }))),
        }
        const call = async (name: string, fields: string) => answers[name]?.(fields)
        Object.assign(window, { velmoraBridge: { os: 'android', on: () => () => {}, call } })
      },
      [...createPhoto('a').buffer],
    )
    await page.getByRole('menuitem', { name: '从相册选择' }).click()
  },
}
/**
 * Exists in the browser page, not in the test process, so it can be used only inside functions
 * that run in the page.
 */
declare const ready: (() => void)[]
const makeOneReady = async (page: Page) => {
  // The app may not have asked for the photo yet, and `shift` on an empty queue would give nothing
  // to call.
  await page.waitForFunction(() => ready.length)
  await page.evaluate(() => ready.shift()!())
}

for (const [maker, pick] of Object.entries(makers))
  test(`a post waits for the photos that the ${maker} still prepares`, async ({ startApp, server, getToasts }) => {
    const page = await startApp({
      path: '/pages/cycle/issueTrends/IssueTrends',
      user: 'customer',
      localStorage: ALBUM_ALLOWED,
    })
    // Must come before `pick`, whose replacements push into this queue.
    await page.evaluate(() => Object.assign(window, { ready: [] }))
    await tap(page, '添加图片')
    await pick(page)

    await tap(page, '选择要发布的版块')
    // Finishes the first photo while the choice of a forum is open. The second one is still
    // pending when the user tries to publish.
    await makeOneReady(page)
    await tap(page, /育儿日常/)
    // Forced, since Playwright would otherwise wait for the button to become enabled.
    await getButton(page, '发布').click({ force: true })
    await expect.poll(getToasts).toEqual(['图片处理中，请稍候'])

    await makeOneReady(page)
    for (const name of ['查看图片1', '查看图片2'])
      await expect(getTopPage(page).getByAltText(name)).not.toHaveJSProperty('naturalWidth', 0)
    await tap(page, '发布')
    await expect.poll(getToasts).toContain('发布成功')
    // One number per sent post, so `[2]` shows both that the refused attempt sent nothing and that
    // the post has two photos.
    expect(getSentFields(server, 'saveLearningCircle').map(({ imgList }) => String(imgList).split(',').length)).toEqual(
      [2],
    )
  })
