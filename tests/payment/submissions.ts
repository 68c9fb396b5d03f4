import { bankCodes, cards } from '../../server/payment/bank.ts'
import type { Database } from '../../server/core/database.ts'
import { submissionList } from '../support/submissionList.ts'
import { getTopPage, tapAnywhere, tap } from '../support/pageActions.ts'

const CARD = {
  姓名: '王小鹿',
  身份证号: '11010119900307109X',
  银行卡号: '6222021234567890123',
  银行预留手机号: '13800001111',
}
/** Whose bank sends the codes. */
let db: Database

export default submissionList([
  {
    title: 'a bank card',
    path: '/pages/shoping/fastPayment/bindBankCard',
    prepareDatabase(present) {
      db = present
    },
    async fillForm(on) {
      for (const [field, text] of Object.entries(CARD))
        await getTopPage(on).getByPlaceholder(`请输入${field}`, { exact: true }).fill(text)
      await getTopPage(on)
        .getByRole('checkbox')
        .click({ position: { x: 10, y: 20 } }) // beside the link
    },
    async submit(on) {
      await tap(on, '确认绑卡')
      const box = on.getByPlaceholder('短信验证码')
      await box.waitFor()
      await box.fill([...bankCodes(db).values()].at(-1)!.code)
      await tapAnywhere(on, '提交')
    },
    endpoint: 'saveCardConfirm',
    countReceived: (now) => cards(now).length,
    skippedTests: {
      expiredLogin:
        'The bank only sends its code to users who are logged in, so the login comes before the submission.',
    },
  },
])
