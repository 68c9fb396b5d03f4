/** The purchase of a course with a bank card that the user has to add first. */

import { expect, test } from '../support/app.ts'
import { getSentFields, tapOnScreen } from '../support/pageActions.ts'
import { getAssistantPopup, getCourseButton, orderCourse, START_ON_COURSE } from './coursePage.ts'
import { getLastSmsCode } from './serverState.ts'

test('the user binds a bank card and pays with it', async ({ startApp, server }) => {
  const page = await startApp(START_ON_COURSE)
  const codeField = page.getByPlaceholder('短信验证码')
  async function submitSmsCode() {
    await codeField.waitFor() // It appears when the bank has sent the code.
    await codeField.fill(getLastSmsCode(server.db))
    await tapOnScreen(page, '提交')
  }

  await test.step('enter an invalid identity number', async () => {
    await orderCourse(page, '快捷支付')
    await page.getByRole('button', { name: '新增银行卡支付' }).click()
    const fieldTexts = {
      姓名: ' 买买提•艾力', // with the dot of some keyboards, which the app replaces by "·"
      身份证号: '110101199003071000', // The last digit is wrong.
      银行卡号: '6222021234567890123',
      银行预留手机号: '138 0000 1111',
    }
    for (const [field, text] of Object.entries(fieldTexts)) await page.getByPlaceholder(`请输入${field}`).fill(text)
    // The label of the checkbox contains a link to the agreement, which a tap in the middle would open.
    const besideLink = { x: 10, y: 20 }
    await page.getByRole('checkbox').click({ position: besideLink })
    await tapOnScreen(page, '确认绑卡')
    await expect(page.getByText('身份证号码格式不正确'), 'in the form and in a toast').toHaveCount(2)
  })

  await test.step('stay on the page after a question whether to lose the input', async () => {
    await tapOnScreen(page, '返回')
    await expect(page.getByRole('alertdialog')).toContainText('填写的银行卡信息不会保留')
    await tapOnScreen(page, '继续填写')
  })

  await test.step('bind the card', async () => {
    await page.getByPlaceholder('请输入身份证号').fill('11010119900307109X')
    await expect(page.getByPlaceholder('请输入银行卡号')).toHaveValue('6222 0212 3456 7890 123')
    await tapOnScreen(page, '确认绑卡')
    await submitSmsCode()
    await expect(page.getByRole('button', { name: '工商银行（**** 0123）' })).toHaveAttribute('aria-pressed', 'true')
    expect(getSentFields(server, 'saveCardConfirm').at(-1)).toMatchObject({
      userName: '买买提·艾力',
      cardNumber: '6222021234567890123',
      telephone: '13800001111',
    })
  })

  await test.step('enter a wrong code for the payment', async () => {
    await tapOnScreen(page, '确认支付')
    await codeField.fill('0')
    await tapOnScreen(page, '提交')
    await expect(page.getByText('短信验证码错误')).toBeVisible()
  })

  await test.step('pay', async () => {
    await tapOnScreen(page, '确认支付')
    await submitSmsCode()
    await expect(page.getByText('支付成功')).toBeVisible()
    await expect(getAssistantPopup(page)).toBeVisible()
    await expect(getCourseButton(page)).toBeHidden()
  })
})
