/** New entries in the archives of consultees, the people whom a volunteer advises. */

import type { Page } from '@playwright/test'
import { addPhotos, pickFromAlbum } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { expectText, getTopPage, tap, tapOnScreen, tapBack, tapContaining } from '../support/pageActions.ts'
import { ALBUM_ALLOWED } from '../support/pictures.ts'
import { fillPersonalData, getField } from './personForm.ts'
import { CONSULTEE_WITH_DRAFT, NEW_PHONE } from './seedData.ts'

/** The form says this if it contains a draft from an earlier visit. */
const OLD_DRAFT_NOTICE = '这是上次保存的草稿'

/** The list shows when an entry was submitted. */
const ENTRY_TIME = /\d\d:\d\d:\d\d/

/** Two of the topics that the volunteer can select. */
const NUTRITION = '饮食营养'
const SLEEP = '睡眠作息'

const getCheckbox = (page: Page, name: string) => getTopPage(page).getByRole('checkbox', { name })

/** Simulates the phone's back key. */
const pressBackKey = (page: Page) => page.goBack()

test('a volunteer saves an entry as a draft, completes it with pictures and a video, and reads it', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow() // This test has many steps.
  const page = await startApp({
    path: '/pages/profile/fileManage/FileManage',
    user: 'main',
    localStorage: ALBUM_ALLOWED,
  })

  await test.step('saves a draft', async () => {
    await tap(page, '新建档案')
    await fillPersonalData(page, '何青')
    // This number belongs to a known consultee, so the app will ask whether to add the entry to their archive.
    await getField(page, '联系方式').fill(CONSULTEE_WITH_DRAFT.phone)
    await getTopPage(page).getByRole('radio', { name: '还没上幼儿园' }).check()
    await tapBack(page)
    await tap(page, '保存')
  })

  await test.step('completes the draft', async () => {
    await tap(page, '新建档案')
    await expect(getField(page, '姓名')).toHaveValue('何青')
    await tap(page, '提交')
    await expect(page.getByText('(请完善相关信息)'), 'two required answers are missing').toHaveCount(2)
    await getCheckbox(page, NUTRITION).click()
    await page.getByPlaceholder('点此输入').fill('不爱吃青菜')
    await addPhotos(page, 2)
    await expect(page.getByRole('button', { name: '删除图片2' })).toBeVisible()
    await tapContaining(page, '添加视频')
    await pickFromAlbum(page, 'server/media/stretch.webm')
    await expect(page.getByRole('button', { name: '删除视频1' })).toBeVisible()
  })

  await test.step('adds the entry to the archive of the known consultee, but the server is busy', async () => {
    await tap(page, '提交')
    await expect(page.getByText('该咨询者已存在')).toBeVisible()
    server.overrideNextResponse('archivesAddOrUpdate', { code: 1, msg: '服务繁忙' })
    await tapOnScreen(page, '确定')
    await expect.poll(getToasts).toContain('服务繁忙')
  })

  await test.step('submits the entry with a new phone number, which adds a new consultee', async () => {
    await getField(page, '联系方式').fill(NEW_PHONE)
    await tap(page, '提交')
    await expect.poll(getToasts).toContain('新建成功')
    const uploads = server.requests.filter(({ path }) => path.startsWith('/upload/oss'))
    expect(uploads, 'two pictures and a video, each sent only once').toHaveLength(3)
  })

  await test.step('reads the entry', async () => {
    await tapContaining(page, /何青.*1份/)
    await tapContaining(page, ENTRY_TIME)
    await expect(getTopPage(page)).toContainText(/还没上幼儿园.*饮食营养.*不爱吃青菜/)
    await expect(getTopPage(page).getByRole('img', { name: /查看图片/ })).toHaveCount(2)
    // The server creates the poster from the video.
    const posterUrl = await getField(page, '档案视频').getAttribute('poster')
    const poster = await page.request.get(posterUrl!)
    expect(poster.headers()['content-type']).toMatch(/^image\//)
  })
})

test('a volunteer cancels a submission, saves the entry as a draft, and clears the draft', async ({
  startApp,
  server,
  getToasts,
}) => {
  const { id, name } = CONSULTEE_WITH_DRAFT
  const page = await startApp({
    path: `/pages/profile/fileList/FileList?userId=${id}&name=${name}`,
    user: 'main',
    localStorage: ALBUM_ALLOWED,
  })

  await test.step('cancels the submission while a picture is being uploaded', async () => {
    await tap(page, '添加档案')
    await expectText(page, OLD_DRAFT_NOTICE)
    await getCheckbox(page, NUTRITION).click()
    await addPhotos(page, 1)
    // The upload waits for this signature.
    server.overrideNextResponse('getAliOssSignature', { delayMs: 60_000 })
    await tap(page, '提交')
    await pressBackKey(page)
    await tapOnScreen(page, '停止提交')
    await expect.poll(getToasts).toContain('已停止，还没有提交')
    await expect(getCheckbox(page, NUTRITION)).toBeChecked()
  })

  await test.step('saves a draft without the picture', async () => {
    await pressBackKey(page)
    await expect(page.getByText('是否保存当前信息？不含图片和视频')).toBeVisible()
    await tap(page, '继续填写')
    await expect(page.getByRole('button', { name: '删除图片1' })).toBeVisible()
    await pressBackKey(page)
    await tap(page, '保存')
    await tap(page, '添加档案')
    await expect(getCheckbox(page, NUTRITION)).toBeChecked()
    await expect(page.getByRole('button', { name: '删除图片1' })).toHaveCount(0)
  })

  await test.step('is asked before the draft is cleared, because the form has unsaved changes', async () => {
    await getCheckbox(page, SLEEP).click()
    await tap(page, '清空草稿')
    await tapOnScreen(page, '取消')
    await expect(getCheckbox(page, SLEEP)).toBeChecked()
    await tap(page, '清空草稿')
    await tapOnScreen(page, '清空')
    await expect(getTopPage(page)).not.toContainText(OLD_DRAFT_NOTICE)
  })

  await test.step('finds an empty form afterwards', async () => {
    await pressBackKey(page)
    await tap(page, '添加档案')
    await expect(getCheckbox(page, NUTRITION)).not.toBeChecked()
    await expect(getTopPage(page)).not.toContainText(OLD_DRAFT_NOTICE)
  })
})
