/*
 * Drives the volunteer pages in a real browser: applying by an invitation, writing an archive from
 * draft to finished entry, and moving between the lists. The tests act through the visible page
 * and check the outcome there, in the collected toasts, or through an API client that works on the
 * same `server.db` as the running app. Failures and delays are set with `overrideResponse`, and
 * have to be in place before the tap that sends the request. The steps within a test build on each
 * other, because later ones read what earlier ones saved.
 */
import type { Page } from '@playwright/test'
import { users } from '../../server/core/users.ts'
import { addPhotos, pickFromAlbum } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { getTopPage, tapContaining } from '../support/pageActions.ts'
import { ALBUM_ALLOWED } from '../support/pictures.ts'
import { createApiClient } from '../support/apiClient.ts'
import { fillPerson } from './fillPerson.ts'

/**
 * Searches within the top page rather than the whole document. Playwright refuses to act on a
 * locator that matches several elements, so a field with the same label elsewhere would make a
 * step fail.
 */
const field = (page: Page, label: string) => getTopPage(page).getByLabel(label)

test('whoever applies by an invitation shows in the inviter’s list', async ({ startApp, server, getToasts }) => {
  const page = await startApp({
    path: '/pages/profile/volunteerInvite/VolunteerInvite?promoteId=1001',
    user: 'customer',
  })
  // The phone number is already filled in for the applicant, which is why `fillPerson` can leave
  // it out.
  await expect(field(page, '联系方式')).toHaveValue('13800001002')
  await tapContaining(page, '申请成为志愿者')
  await expect.poll(getToasts).toContain('姓名不能为空')
  // The spaces around the name are deliberate: the inviter's list below must show it without them.
  await fillPerson(page, ' 许暖 ')
  await tapContaining(page, '申请成为志愿者')
  await expect(page.getByText('您已是志愿者～')).toBeVisible()
  // Asks as the inviter, not as the applicant whose page is open. The new volunteer is expected
  // first in the list.
  const { volunteerVOList } = await createApiClient('main', server.db)('getVolunteerList')
  expect(volunteerVOList?.[0]).toMatchObject({ name: '许暖', consultantPhone: '13800001002' })

  await tapContaining(page, '前往查看')
  // The anchors demand the whole text. Without them, a longer text such as 您已是志愿者～ would match as
  // well.
  await tapContaining(page, /^志愿者$/)
  await tapContaining(page, '个人信息')
  await expect(field(page, '姓名')).toBeDisabled()
  await tapContaining(page, '编辑')
  await field(page, '姓名').fill('许暖暖')
  await tapContaining(page, '保存')
  // A disabled field means that the page shows the data without editing it, so this waits for the
  // page to leave its editing mode after saving.
  await expect(field(page, '姓名')).toBeDisabled()
  // Reads the name from the server, since the page alone would not prove that it was stored.
  await expect.poll(async () => (await createApiClient('customer', server.db)('getVolunteerInfo')).name).toBe('许暖暖')
})

test('the station invites with the volunteer’s own name and id', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/profile/postHouse/PostHouse', user: 'main' })
  await tapContaining(page, '志愿者邀请')
  await tapContaining(page, /^微信$/)
  await expect(page.getByText('小鹿妈妈邀请你成为志愿者')).toBeVisible()
  // The id is the one with which the test above opens the invitation page, so the two tests cover
  // both ends of the same link.
  await expect(page.getByText(/VolunteerInvite\?promoteId=1001/)).toBeVisible()
})

test('an archive is left as a draft, finished with pictures and a film, and read back', async ({
  startApp,
  server,
  getToasts,
}) => {
  // Triples the timeout, because this one test writes, uploads, submits and reads back.
  test.slow()
  const page = await startApp({
    path: '/pages/profile/fileManage/FileManage',
    user: 'main',
    localStorage: ALBUM_ALLOWED,
  })
  await tapContaining(page, '新建档案')
  await fillPerson(page, '何青')
  await field(page, '联系方式').fill('13700002001')
  await getTopPage(page).getByRole('radio', { name: '还没上幼儿园' }).check()
  // Leaving a form that has content brings up the question whether to save it. The next tap
  // answers it, and so creates the draft.
  await getTopPage(page).locator('.back').click()
  await tapContaining(page, '保存')

  await tapContaining(page, '新建档案')
  await expect(field(page, '姓名')).toHaveValue('何青')
  await tapContaining(page, '提交')
  // Two of the three required answers are missing. The stage was chosen before the draft was saved
  // and came back with it, which leaves the topics and the advice.
  await expect(page.getByText('(请完善相关信息)')).toHaveCount(2)
  await getTopPage(page).getByRole('checkbox', { name: '饮食营养' }).click()
  await page.getByPlaceholder('点此输入').fill('不爱吃青菜')
  // Pictures and films are added only now, since a draft doesn't contain them.
  await addPhotos(page, 2)
  await expect(page.getByRole('button', { name: '删除图片2' })).toBeVisible()
  await tapContaining(page, '添加视频')
  await pickFromAlbum(page, 'server/media/stretch.webm')
  await expect(page.getByRole('button', { name: '删除视频1' })).toBeVisible()

  // The number is somebody else's already. That id must not outlive the one resend, which fails.
  await tapContaining(page, '提交')
  await expect(page.getByText('该咨询者已存在')).toBeVisible()
  // Must come before the tap on 确定, because that tap sends the entry again with the id of the
  // known consultee.
  server.overrideResponse('/archivesAddOrUpdate', { code: 1, msg: '服务繁忙' })
  await page.getByRole('button', { name: '确定' }).click()
  await expect.poll(getToasts).toContain('服务繁忙')
  await field(page, '联系方式').fill('13611112222')
  await tapContaining(page, '提交')
  await expect.poll(getToasts).toContain('新建成功')

  // One entry under this name shows that the archive was filed under the new phone number.
  await tapContaining(page, /何青.*1份/)
  await tapContaining(page, /\d\d:\d\d:\d\d/)
  await expect(getTopPage(page)).toContainText(/还没上幼儿园.*饮食营养.*不爱吃青菜/)
  await expect(getTopPage(page).getByRole('img', { name: /查看图片/ })).toHaveCount(2)
  // Loads the poster itself: the attribute alone could point to something that isn't a picture.
  const poster = await page.request.get((await field(page, '档案视频').getAttribute('poster'))!)
  expect(poster.headers()['content-type']).toMatch(/^image\//)
  // Two pictures and one film make three uploads, although the entry was sent several times. A
  // retry that uploaded the files again would raise the number.
  expect(server.requests.filter(({ path }) => path.startsWith('/upload/oss'))).toHaveLength(3)
})

test('a stalled upload is given up by the back key, and a saved draft can be thrown away', async ({
  startApp,
  server,
  getToasts,
}) => {
  // Comes from the seed data: the consultee opened here already has a draft with this text.
  const draft = '这是上次保存的草稿'
  const page = await startApp({
    path: '/pages/profile/fileList/FileList?userId=602&name=李建国',
    user: 'main',
    localStorage: ALBUM_ALLOWED,
  })
  await tapContaining(page, '添加档案')
  await expect(getTopPage(page)).toContainText(draft)
  await getTopPage(page).getByRole('checkbox', { name: '饮食营养' }).click()
  await addPhotos(page, 1)
  // Holds up the upload for a minute, far longer than the test needs to press the back key while
  // the submission is still running.
  server.overrideResponse('/getAliOssSignature', { delayMs: 60_000 })
  await tapContaining(page, '提交')
  await page.goBack()
  await page.getByRole('button', { name: '停止提交' }).click()
  await expect.poll(getToasts).toContain('已停止，还没有提交')
  await expect(getTopPage(page).getByRole('checkbox', { name: '饮食营养' })).toBeChecked()

  await page.goBack()
  await expect(page.getByText('是否保存当前信息？不含图片和视频')).toBeVisible()
  await tapContaining(page, '继续填写')
  // Staying on the page must keep the picture, which could not be recovered from a draft.
  await expect(page.getByRole('button', { name: '删除图片1' })).toBeVisible()
  await page.goBack()
  await tapContaining(page, '保存')
  await tapContaining(page, '添加档案')
  await expect(getTopPage(page).getByRole('checkbox', { name: '饮食营养' })).toBeChecked()
  await getTopPage(page).getByRole('checkbox', { name: '睡眠' }).click()
  await tapContaining(page, '清空草稿')
  await page.getByRole('button', { name: '取消' }).click()
  // Cancelling must leave even the latest change alone, which no draft contains yet.
  await expect(getTopPage(page).getByRole('checkbox', { name: '睡眠' })).toBeChecked()
  await tapContaining(page, '清空草稿')
  // The exact match is needed because 清空草稿 contains 清空 too.
  await page.getByRole('button', { name: '清空', exact: true }).click()
  await expect(getTopPage(page)).not.toContainText(draft)
  // Opens the form once more, to show that the draft is gone from the server and not just from the
  // screen.
  await page.goBack()
  await tapContaining(page, '添加档案')
  await expect(getTopPage(page).getByRole('checkbox', { name: '饮食营养' })).not.toBeChecked()
  await expect(getTopPage(page)).not.toContainText(draft)
})

test('whoever looks at a person far down finds the list as they left it', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/profile/fileManage/FileManage', user: 'main' })
  await getTopPage(page).getByRole('tab', { name: '人员' }).click()
  const person = getTopPage(page).getByRole('button', { name: /13700002020/ })
  await person.scrollIntoViewIfNeeded()
  await person.click()
  // Starts to listen before the tap. Otherwise the response could arrive first, and the wait would
  // never end. The position is checked only after this reload, which could have reset it.
  const again = page.waitForResponse(/getConsultPersonnelList/)
  await getTopPage(page).locator('.back').click()
  await again
  await expect(person).toBeInViewport()
})

test('a search outlasts a login, and no new archive hides behind it', async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/profile/fileManage/FileManage', user: 'main' })
  // Locators are evaluated anew at each use, so these still work after the login page has come and
  // gone.
  const [people, search] = [
    getTopPage(page).getByRole('tab', { name: '人员' }),
    getTopPage(page).getByRole('searchbox'),
  ]
  await people.click()
  await expect(getTopPage(page)).toContainText(/\d+\s*人员总数量/)
  await search.fill('李')
  users(server.db).tokens.clear() // not before: a late call would open the login page over the search
  await search.press('Enter')
  await logIn(page, server, '13800001000')
  await expect(getTopPage(page)).toContainText(/3\s*人员总数量/)
  await expect(search).toHaveValue('李')

  server.overrideResponse('/fillInArchives', { delayMs: 60_000 }) // nothing is written yet, and nobody is asked to save it
  await tapContaining(page, '新建档案')
  await getTopPage(page).locator('.back').click()
  // The count covers the archives without the search. If 李 still applied, a new archive about
  // somebody with another name would be missing from the list.
  await expect(getTopPage(page)).toContainText(/67\s*档案总个数/)
  await expect(search).toHaveValue('')
})
