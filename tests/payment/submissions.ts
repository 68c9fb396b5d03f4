/** How browser tests fill in and submit the form for a new bank card. */

import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import { getBankCards } from '../../server/payment/bank.ts'
import { getTopPage, tap, tapOnScreen } from '../support/pageActions.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'
import { getLastSmsCode } from './serverState.ts'

/** What the user enters, by the label of the field. */
const CARD_DETAILS = {
  姓名: '王小鹿',
  身份证号: '11010119900307109X',
  银行卡号: '6222021234567890123',
  银行预留手机号: '13800001111',
}

/** The database of the current test, of which there is only one at a time. `submit` reads the SMS code from it. */
let currentDb: Database

async function fillCardForm(page: Page) {
  const form = getTopPage(page)
  for (const [field, text] of Object.entries(CARD_DETAILS)) {
    await form.getByPlaceholder(`请输入${field}`, { exact: true }).fill(text)
  }
  // The label of the checkbox contains a link to the agreement, which a tap in the middle would open.
  const besideLink = { x: 10, y: 20 }
  await form.getByRole('checkbox').click({ position: besideLink })
}

export default defineSubmissions([
  {
    title: 'a bank card',
    path: '/pages/shoping/fastPayment/bindBankCard',
    prepareDatabase(db) {
      currentDb = db
    },
    fillForm: fillCardForm,
    async submit(page) {
      await tap(page, '确认绑卡')
      const codeField = page.getByPlaceholder('短信验证码')
      await codeField.waitFor() // It appears when the bank has sent the code.
      await codeField.fill(getLastSmsCode(currentDb))
      await tapOnScreen(page, '提交') // This button is in a dialog of the app.
    },
    endpoint: 'saveCardConfirm',
    countSubmissions: (db) => getBankCards(db).length,
    skippedTests: {
      expiredLogin:
        'The bank only sends its code to users who are logged in, so the login comes before the submission.',
    },
  },
])
