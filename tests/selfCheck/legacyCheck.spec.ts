import { expect, test } from '../support/app.ts'
import { expectText, getSentFields, leaveAndReturn, tap } from '../support/pageActions.ts'
import { confirmPickers, getTag } from './checkActions.ts'
import { ITEM } from './seedData.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

/** The position of this user in the seed data. */
const USER_WITHOUT_CHECKS = 6

test('the older check keeps the symptoms and the health data while the user looks at another app', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/grow/healthCheck/HealthCheck', user: USER_WITHOUT_CHECKS })
  await getTag(page, '便秘').check()
  await tap(page, '提交选项')
  await confirmPickers(page, '性别', '年龄', '身高', '体重')
  await page.getByLabel('血压').fill('120/80mm')

  await leaveAndReturn(page)
  const isReloaded = () => getSentFields(server, '/startCheckSelf').length === 2
  await expect.poll(isReloaded).toBe(true)

  await tap(page, '提交')
  await expectText(page, '35岁 ｜ 165cm ｜ 55kg')
  expect(getSentFields(server, '/submitCheckResult')).toMatchObject([
    { itemIds: String(ITEM.CONSTIPATION), sex: '0', bloodpressure: '120/80' },
  ])
})
