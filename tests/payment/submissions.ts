import { bankCodes, cards } from '../../server/payment/bank.ts'
import type { Database } from '../../server/core/database.ts'
import { submissionList } from '../support/submissionList.ts'
import { onTop, press, tap } from '../support/onScreen.ts'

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
    what: 'a bank card',
    address: '/pages/shoping/fastPayment/bindBankCard',
    prepare(present) {
      db = present
    },
    async fill(on) {
      for (const [field, text] of Object.entries(CARD))
        await onTop(on).getByPlaceholder(`请输入${field}`, { exact: true }).fill(text)
      await onTop(on)
        .getByRole('checkbox')
        .click({ position: { x: 10, y: 20 } }) // beside the link
    },
    async send(on) {
      await tap(on, '确认绑卡')
      const box = on.getByPlaceholder('短信验证码')
      await box.waitFor()
      await box.fill([...bankCodes(db).values()].at(-1)!.code)
      await press(on, '提交')
    },
    call: 'saveCardConfirm',
    count: (now) => cards(now).length,
    except: {
      login: 'The bank sends its code only to whoever is logged in, so the login comes before the card is sent.',
    },
  },
])
