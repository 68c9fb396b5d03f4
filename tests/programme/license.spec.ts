/** The page of the license that students get for passing the final exam. */

import { findStudent } from '../../server/database/practice/activities.ts'
import { revokeLicense } from '../../server/programme/licenses.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, tap } from '../support/pageActions.ts'
import { getProgrammePath } from './pagePaths.ts'
import { MAIN_STUDENT_IN_FINISHED_PERIOD } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

test("a license is shared with WeCom as a file, and can't be shared after it was revoked", async ({
  startApp,
  server,
}) => {
  // `exam.spec.ts` tests a license that the app draws itself. This one has a picture from the server.
  const certificate = { diplomaId: 1, certificateNo: 'ZV-1', imageUrl: `${server.url}/static/zarvic/license.png` }
  const { activityId, studentId } = MAIN_STUDENT_IN_FINISHED_PERIOD
  const license = { activityId, studentId, status: 'ISSUED', certificate }
  const removeOverride = server.overrideResponses('v1/license', { data: license })
  const page = await startApp({
    path: getProgrammePath('license/Index', { activityId }),
    user: 'main',
  })

  await test.step('The license is shared as a file', async () => {
    await tap(page, '分享')
    await tap(page, '企业微信')
    const wecom = page.getByRole('dialog', { name: /企业微信/ })
    await expect(wecom.locator('img')).toHaveAttribute('src', /^blob:/)
    // The app loads the license again when the user returns from WeCom.
    const responseAfterReturn = page.waitForResponse('**/v1/license')
    await wecom.getByRole('button', { name: '确认分享' }).click()
    await responseAfterReturn
  })

  await test.step('The revoked license is not shared again', async () => {
    removeOverride()
    revokeLicense(server.db, findStudent(server.db, studentId)!)
    await tap(page, '分享')
    await expectText(page, '驾照已撤销')
  })
})
