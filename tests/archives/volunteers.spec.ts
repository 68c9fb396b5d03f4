/** How users become volunteers. */

import { getSeedUser } from '../../server/core/users.ts'
import { createApiClient } from '../support/apiClient.ts'
import { expect, test } from '../support/app.ts'
import { tap, tapContaining } from '../support/pageActions.ts'
import { fillPersonalData, getField } from './personForm.ts'

test('an invited user becomes a volunteer, and edits their personal data', async ({ startApp, server, getToasts }) => {
  const inviter = getSeedUser(server.db, 'main')
  const applicant = getSeedUser(server.db, 'customer')
  // The applicant acts in the browser, while these two clients ask the same database directly.
  // That shows what was really stored, and what the inviter gets to see.
  const callAsInviter = createApiClient('main', server.db)
  const callAsApplicant = createApiClient('customer', server.db)
  const page = await startApp({
    path: `/pages/profile/volunteerInvite/VolunteerInvite?promoteId=${inviter.userId}`,
    user: 'customer',
  })

  await test.step('the user applies', async () => {
    // The phone number is already filled in from the account, so the name is the first thing
    // missing when the empty form is sent below.
    await expect(getField(page, '联系方式')).toHaveValue(applicant.telephone)
    await tap(page, '申请成为志愿者')
    await expect.poll(getToasts, 'the name is still missing').toContain('姓名不能为空')
    await fillPersonalData(page, ' 许暖 ') // The app removes the spaces.
    await tap(page, '申请成为志愿者')
    await expect(page.getByText('您已是志愿者～')).toBeVisible()
    const { volunteerVOList } = await callAsInviter('getVolunteerList')
    // Takes the first element, so this relies on the list starting with the newest volunteer.
    const [latestVolunteer] = volunteerVOList!
    expect(latestVolunteer).toMatchObject({ name: '许暖', consultantPhone: applicant.telephone })
  })

  await test.step('the user edits their personal data', async () => {
    // From the invitation to the personal tab, the page for volunteers, and their personal data.
    await tap(page, '前往查看')
    // The anchors matter: a plain '志愿者' would also match longer texts that contain it, such as
    // '志愿者邀请'.
    await tapContaining(page, /^志愿者$/)
    await tapContaining(page, '个人信息')
    await expect(getField(page, '姓名'), 'the data can only be changed after a tap on 编辑 (edit)').toBeDisabled()
    await tap(page, '编辑')
    await getField(page, '姓名').fill('许暖暖')
    await tap(page, '保存')
    await expect(getField(page, '姓名'), 'saving ends the editing').toBeDisabled()
    // The disabled field only shows that the editing has ended. The server is polled to see that
    // the new name was stored.
    await expect.poll(() => callAsApplicant('getVolunteerInfo')).toMatchObject({ name: '许暖暖' })
  })
})

test('the invitation contains the name and the id of the volunteer', async ({ startApp, server }) => {
  const { userId, nickName } = getSeedUser(server.db, 'main')
  const page = await startApp({ path: '/pages/profile/postHouse/PostHouse', user: 'main' })
  await tapContaining(page, '志愿者邀请')
  await tapContaining(page, /^微信$/)
  // In a browser, a mock of WeChat shows what the user shares.
  await expect(page.getByText(`${nickName}邀请你成为志愿者`)).toBeVisible()
  // The shared link has to carry the sender's own id as `promoteId`, the same parameter with which
  // the applicant's page is opened in the test above.
  await expect(page.getByText(`VolunteerInvite?promoteId=${userId}`)).toBeVisible()
})
