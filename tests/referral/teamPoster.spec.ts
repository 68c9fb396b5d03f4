/** Users create posters that invite others to buy a column. */

import { getSeedUser } from '../../server/core/users.ts'
import { POSTER_TYPE } from '../../src/apis/records/posters.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getTopPage, tapOnScreen, tapContaining } from '../support/pageActions.ts'
import { ALBUM_ALLOWED, captureSavedPicture, readQrCode } from '../support/pictures.ts'
import { searchFor, selectOption } from './formActions.ts'

test.use(WITHOUT_ANIMATIONS)

// The steps share one page and build on each other: the poster needs the column and the referrer
// that were selected before it.
test('the QR code of a poster for a column contains a link that names the promoter and the selected referrer', async ({
  startApp,
  server,
  getToasts,
}) => {
  // Triples the timeout, because the test goes through the whole flow from the selection to the
  // sales page.
  test.slow()
  // The promoter is the user who is logged in, and the referrer is somebody else, so the link
  // cannot pass with the two ids swapped.
  const promoter = getSeedUser(server.db, 'teamLeader')
  const referrer = getSeedUser(server.db, 'teacher')
  const page = await startApp({ path: '/pages/mine/mine', user: 'teamLeader', localStorage: ALBUM_ALLOWED })
  await tapContaining(page, '团队服务海报')

  await test.step('select a column', async () => {
    await selectOption(page, /^专栏类型/, '名师专栏')
    await selectOption(page, /^专栏名称/, '好视力')
  })

  await test.step('search for a referrer', async () => {
    await tapContaining(page, '点击选择推荐人')
    await searchFor(page, '999') // No user has a phone number with these digits.
    await expect(getTopPage(page)).toContainText('暂无该用户哦～')
    // The last four digits are enough to find the user, so the search also matches parts of a
    // number.
    await searchFor(page, referrer.telephone.slice(-4))
    await page.getByRole('radio', { name: referrer.nickName }).check()
    await tapOnScreen(page, '确认')
    await expect(getTopPage(page)).toContainText('清除') // This button appears once a referrer is selected.
  })

  await test.step('there is no poster while its background cannot be loaded', async () => {
    // Only the background is missing. The picture of the QR code stays valid, so the failure can
    // only come from the background.
    const missingBackground = `${server.url}/invitations/gone`
    // This only replaces the next response, so the next attempt succeeds.
    server.overrideNextResponse('teamInvitePoster', {
      data: { sourcePicture: missingBackground, qrCode: '/static/icon/qr-code.png' },
    })
    await tapOnScreen(page, '生成海报')
    await expect.poll(getToasts).toContain('生成海报失败，请刷新重试')
  })

  await test.step('the saved poster leads to the page that sells the column', async () => {
    await tapOnScreen(page, '生成海报')
    const poster = await captureSavedPicture(page, () => tapOnScreen(page, '保存到相册'))
    // The code is read from the saved picture itself, which also proves that it was drawn legibly.
    // Without a code, `new URL` would throw and fail the test.
    const link = (await readQrCode(poster))!
    const { pathname, searchParams } = new URL(link)
    expect(pathname).toMatch(/\/ColumnPurchase$/)
    // The comparison covers the whole query, so an additional parameter fails as well. The ids are
    // strings because they come from a URL.
    expect(Object.fromEntries(searchParams)).toEqual({
      type: String(POSTER_TYPE.TEACHER_COLUMN),
      columnId: '22', // 好视力
      teacherId: '105', // The teacher of this column.
      promoteId: String(promoter.userId),
      recommendId: String(referrer.userId),
    })
    await page.goto(link)
    await expect(getTopPage(page)).toContainText('¥88') // The price of the column.
  })
})
