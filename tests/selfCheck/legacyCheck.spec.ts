/*
 * Drives the old form in the running app: it ticks a symptom, confirms the pickers, types a blood
 * pressure, leaves and returns, and then submits. It compares both the result on the screen and
 * the fields that reached the server.
 */
import { SELF_CHECK_SEX } from '../../src/apis/records/selfCheck.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getSentFields, leaveAndReturn, tap } from '../support/pageActions.ts'
import { confirmPickers, getTag } from './checkActions.ts'
import { ITEM, USER_WITHOUT_CHECKS } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

test('the old one-page form keeps the symptoms and the measurements while the user looks at another app', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/grow/healthCheck/HealthCheck', user: USER_WITHOUT_CHECKS })
  await getTag(page, '便秘').check()
  await tap(page, '提交选项')
  await confirmPickers(page, '性别', '年龄', '身高', '体重')
  await page.getByLabel('血压').fill('120/80mm') // The field removes the letters.

  await leaveAndReturn(page)
  // The page loads the symptoms again when the user returns.
  const isReloaded = () => getSentFields(server, '/startCheckSelf').length === 2
  // The first request comes from opening the page, the second from the return. Submitting before
  // the second one would not show that the answers survive the reload.
  await expect.poll(isReloaded).toBe(true)

  await tap(page, '提交')
  await expectText(page, '35岁 ｜ 165cm ｜ 55kg') // The values with which the pickers open.
  expect(getSentFields(server, '/submitCheckResult')).toMatchObject([
    { itemIds: String(ITEM.CONSTIPATION), sex: String(SELF_CHECK_SEX.MALE), bloodpressure: '120/80' },
  ])
})
