/** Tests the page that opens with the QR code on a poster, and on which users buy a column. */

import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, readLocalStorage, tap, tapOnScreen } from '../support/pageActions.ts'

test.use(WITHOUT_ANIMATIONS)

test('the page of a poster shows a changed price before the user pays', async ({ startApp, getToasts }) => {
  test.slow() // Tries to pay three times.
  /** On the mock server, the price of this column changes from ¥79 to ¥108.50 as soon as a user has seen it. */
  const path = '/pages/profile/columnPurchase/ColumnPurchase?type=3&columnId=23&teacherId=106'
  const page = await startApp({ path, user: 'learner' })
  await expectText(page, '¥79立即购买')
  await tap(page, '立即购买')
  await expectText(page, '¥108.50立即购买')

  await test.step('the user can pay after a canceled payment', async () => {
    await tap(page, '立即购买')
    await tapOnScreen(page, '取消支付')
    await expect.poll(getToasts).toEqual(['专栏信息已变更，请重新查看', '支付未完成'])
    await tap(page, '立即购买')
    await tapOnScreen(page, '确认支付')
    await expect(page).toHaveURL(/TeachersList\?columnId=23&teacherId=106/)
    expect(await readLocalStorage(page, 'newColumnPayObj')).toBeNull()
  })
})
