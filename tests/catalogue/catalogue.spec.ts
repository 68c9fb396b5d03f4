/*
 * Walks through the catalogue as a user would: giving and claiming a course, searching, playing
 * daily audio, claiming a package and paying for a column. Each test starts the app at one path,
 * acts through buttons found by their text, and then checks the page, the requests that the server
 * recorded, or the local storage. The tests share no state of their own, but the steps within each
 * test depend on their order.
 */
import { getSeedUser } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { getButtonAnywhere, getTopPage, getSentFields, readLocalStorage } from '../support/pageActions.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('a member gives a course, and a friend claims it by the shared link', async ({ startApp, server, getToasts }) => {
  test.slow()
  const page = await startApp({ path: '/pages/home/courseDetail/CourseDetail?courseId=2042', user: 'main' })
  await getButtonAnywhere(page, /赠送|请朋友/).click()
  await expect(getTopPage(page)).toContainText('赶快赠送给好友一起学习吧~')
  await getButtonAnywhere(page, '立即赠送').click()
  await getButtonAnywhere(page, '微信').click()
  const card = page.getByRole('dialog', { name: /发送给朋友/ })
  await expect(card).toContainText('小鹿妈妈付费请你读')
  // The match runs up to the next whitespace, so other text on the card must not touch the link.
  // Without a link, `exec` returns null and the test stops here.
  const link = /\/pages\/home\/receive\S+/.exec(await card.innerText())![0]
  expect(link).toBe('/pages/home/receive/Receive?courseId=2042&promoteId=1001&isShare=1')

  // Clearing the storage ends the giver's session, so the same browser can act as the friend, who
  // has to log in below. The two keys are written after `clear`, which would otherwise remove
  // them.
  await page.evaluate(() => {
    localStorage.clear()
    for (const key of ['testStarted', 'agreePrivacy']) localStorage.setItem(key, '1')
  })
  await page.goto(server.url + link)
  await expect(getTopPage(page)).toContainText('还剩5个名额，赶快领取')
  await getButtonAnywhere(page, '立即抢读').click()
  await logIn(page, server, getSeedUser(server.db, 'learner').telephone)
  // The first tap, before the login, led to the login and not to a claim. This double tap must
  // send a single claim: `toMatchObject` below also compares the length of the array, so a second
  // request would fail it.
  await getButtonAnywhere(page, '立即抢读').dblclick()
  await expect(page).toHaveURL(/CourseDetail\?courseId=2042&entry=receive/)
  await expect(getButtonAnywhere(page, /专栏购买/)).toBeVisible()
  await expect(getButtonAnywhere(page, /单篇购买/)).toBeHidden()
  expect(getSentFields(server, '/givingLesson')).toMatchObject([{ pkId: '2042', columnId: '21', givingUserId: '1001' }])
  expect(await readLocalStorage(page, 'subTypeOfResource')).toEqual({ subTypeOfResource: 4, pkId: '2042' })
  expect(await getToasts()).toContain('领取成功')

  // The same link now shows one of five places as taken, and the button still leads the friend to
  // the course.
  await page.goto(server.url + link)
  await expect(getTopPage(page)).toContainText(/领取记录1\/5\s*山间清风/)
  await getButtonAnywhere(page, '立即抢读').click()
  await expect(page).toHaveURL(/CourseDetail\?courseId=2042/)
})

test('a gift that has run out leads on only whoever took one of its places', async ({ startApp }) => {
  const link = '/pages/home/receive/Receive?courseId=2044&promoteId=1001'
  const page = await startApp({ path: link, user: 'learner' })
  await expect(getButtonAnywhere(page, '已抢光')).toBeDisabled()
  // Starts the app again in the same browser page, so `page` now shows the gift to user 13, for
  // whom the link leads on to the course although no places are left.
  await startApp({ path: link, user: 13 })
  await expect(page).toHaveURL(/CourseDetail\?courseId=2044/)
})

test('a search is remembered when one of its results is opened', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/home/search/Search' })
  const box = page.getByRole('searchbox')
  await expect(box).toBeFocused()
  // The count must start with 1 to 9, so "0 results" doesn't match. The text has no space,
  // although the search below is typed with one: the page drops it for the search.
  const hits = /共找到[1-9]\d*条与睡前相关内容/
  await box.fill('睡 前')
  await expect(getTopPage(page)).toContainText(hits)
  // Typing and getting results stores nothing yet. Only opening a result does, and the later tap
  // on the remembered search finds it with its space, as it was typed.
  expect(await readLocalStorage(page, 'indexHistory')).toBeNull()
  await getButtonAnywhere(page, /^睡前\s*一小时.*课程$/).click()
  await expect(page).toHaveURL(/CourseDetail\?courseId=2001$/)
  await page.goBack()
  await getButtonAnywhere(page, '清除').click()
  await getButtonAnywhere(page, '睡 前').click()
  await expect(getTopPage(page)).toContainText(hits)
  await getButtonAnywhere(page, '清除').click()
  await getButtonAnywhere(page, '饮食营养').click()
  await expect(getTopPage(page)).toContainText('条与饮食营养相关内容')
  await expect(box).toHaveValue('饮食营养')
})

test('the daily audio is paged, filtered, played, and turned round with the player', async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/home/dayClassList/dayClassList?cateId=103' })
  const rows = page.locator('[data-key]')
  // Index 19 is the twentieth row. Bringing it into view precedes the check for the end of the
  // list.
  await rows.nth(19).scrollIntoViewIfNeeded()
  await expect(getTopPage(page)).toContainText('没有更多了')
  await getButtonAnywhere(page, '筛选').click()
  await expect(getButtonAnywhere(page, '全部')).toHaveAttribute('aria-pressed', 'true')
  await getButtonAnywhere(page, '身体与运动').click()
  await getButtonAnywhere(page, /^播放看二十分钟书/).click()
  await expect(getButtonAnywhere(page, /^暂停看二十分钟书/)).toBeVisible()
  await getButtonAnywhere(page, '倒序').click()
  await expect(rows.first()).toContainText('看二十分钟书')
  // `at(-1)` picks the latest request: reversing keeps the category and starts again at page 1.
  expect(getSentFields(server, 'getAudioList').at(-1)).toMatchObject({
    categoryId: '5',
    order: 'asc',
    currentPage: '1',
  })
  await expect.poll(() => getSentFields(server, 'audioPlayNext').map(({ order }) => order)).toEqual(['desc', 'asc'])
})

test('a package is claimed, and its courses wait their turn', async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/home/healthPackage/HealthPackage', user: 'learner' })
  // Two quick taps must lead to one claim, which the count of requests below confirms.
  await getButtonAnywhere(page, '免费领取').dblclick()
  await getButtonAnywhere(page, /^解锁平衡的饮食/).click()
  await expect(page.getByText('请按照顺序学习课程')).toBeVisible()
  await getButtonAnywhere(page, '知道了').click()
  await getButtonAnywhere(page, /^播放健康的四块基石/).click()
  await expect(getButtonAnywhere(page, /^暂停健康的四块基石/)).toBeVisible()
  expect(getSentFields(server, 'collectGiftPackage')).toHaveLength(1)
  // `exact` leaves out buttons whose names merely contain this word, and `last` picks one if
  // several remain.
  await getTopPage(page).getByRole('button', { name: '分享', exact: true }).last().click()
  await expect(page.getByRole('dialog', { name: '分享到' })).toBeVisible()
})

test("a poster's changed price is shown anew, and then paid after one cancelled try", async ({
  startApp,
  getToasts,
}) => {
  test.slow()
  const path = '/pages/profile/columnPurchase/ColumnPurchase?type=3&columnId=23&teacherId=106'
  const page = await startApp({ path, user: 'learner' })
  // The first tap only replaces the outdated 79 with 108.50 and shows a message. The second opens
  // the payment, which is cancelled, and the third pays. So the two messages must appear in
  // exactly this order.
  await expect(getTopPage(page)).toContainText('¥79立即购买')
  await getButtonAnywhere(page, '立即购买').click()
  await expect(getTopPage(page)).toContainText('¥108.50立即购买')
  await getButtonAnywhere(page, '立即购买').click()
  await getButtonAnywhere(page, '取消支付').click()
  await expect.poll(getToasts).toEqual(['专栏信息已变更，请重新查看', '支付未完成'])
  await getButtonAnywhere(page, '立即购买').click()
  await getButtonAnywhere(page, '确认支付').click()
  await expect(page).toHaveURL(/TeachersList\?columnId=23&teacherId=106/)
  expect(await readLocalStorage(page, 'newColumnPayObj')).toBeNull()
})
