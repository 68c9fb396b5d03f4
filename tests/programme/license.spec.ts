import { findStudent } from '../../server/database/practice/activities.ts'
import { revokeLicense } from '../../server/programme/licenses.ts'
import { expect, test } from '../support/app.ts'
import { expectText, tap } from '../support/pageActions.ts'
import { FINISHED_PERIOD_ID, FINISHED_STUDENT_ID, getPath } from './seedData.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test("a license is shared with WeCom as a file, and can't be shared after it was revoked", async ({
  startApp,
  server,
}) => {
  // This license has a picture from the server, so the app doesn't draw it.
  const certificate = { diplomaId: 1, certificateNo: 'ZV-1', imageUrl: `${server.url}/static/zarvic/license.png` }
  const license = { activityId: FINISHED_PERIOD_ID, studentId: FINISHED_STUDENT_ID, status: 'ISSUED', certificate }
  server.overrideResponse('v1/license', { data: license }, 4)
  const page = await startApp({ path: getPath('license/Index', { activityId: FINISHED_PERIOD_ID }), user: 'main' })
  await tap(page, '分享')
  await tap(page, '企业微信')
  const wecom = page.getByRole('dialog', { name: /企业微信/ })
  await expect(wecom.locator('img')).toHaveAttribute('src', /^blob:/)
  const licenseResponse = page.waitForResponse('**/v1/license')
  await wecom.getByRole('button', { name: '确认分享' }).click()
  await licenseResponse

  revokeLicense(server.db, findStudent(server.db, FINISHED_STUDENT_ID)!)
  await tap(page, '分享')
  await expectText(page, '驾照已撤销')
})
