/** The page of the license that students get for passing the final exam. */

import { findStudent } from '../../server/database/practice/activities.ts'
import { revokeLicense } from '../../server/programme/licenses.ts'
import { expect, test } from '../support/app.ts'
import { expectText, tap } from '../support/pageActions.ts'
import { getProgrammePath } from './pagePaths.ts'
import { FINISHED_PERIOD_ID, MAIN_STUDENT_IN_FINISHED_PERIOD } from './seedData.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test("a license is shared with WeCom as a file, and can't be shared after it was revoked", async ({
  startApp,
  server,
}) => {
  // This license has a picture from the server, so the app doesn't draw it.
  const certificate = { diplomaId: 1, certificateNo: 'ZV-1', imageUrl: `${server.url}/static/zarvic/license.png` }
  const license = { ...MAIN_STUDENT_IN_FINISHED_PERIOD, status: 'ISSUED', certificate }
  // The app requests the license four times before it is revoked: to show it, before it opens the sheet, before it
  // shares the picture, and when the user returns from WeCom.
  server.overrideNextResponse('v1/license', { data: license }, 4)
  const page = await startApp({
    path: getProgrammePath('license/Index', { activityId: FINISHED_PERIOD_ID }),
    user: 'main',
  })

  await test.step('The license is shared as a file', async () => {
    await tap(page, '分享')
    await tap(page, '企业微信')
    const wecom = page.getByRole('dialog', { name: /企业微信/ })
    await expect(wecom.locator('img')).toHaveAttribute('src', /^blob:/)
    const fourthResponse = page.waitForResponse('**/v1/license')
    await wecom.getByRole('button', { name: '确认分享' }).click()
    await fourthResponse
  })

  await test.step('The revoked license is not shared again', async () => {
    revokeLicense(server.db, findStudent(server.db, MAIN_STUDENT_IN_FINISHED_PERIOD.studentId)!)
    await tap(page, '分享')
    await expectText(page, '驾照已撤销')
  })
})
