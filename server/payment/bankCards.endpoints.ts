import { bankOf, cards, sendBankCode, takeBankCode } from './bank'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'

/** Binding a debit card for quick payment, and letting go of it. */

const mine = ({ db, requireUser }: Call) => {
  const { userId } = requireUser()
  return cards(db).filter((one) => one.userId === userId)
}

function checked(call: Call): string {
  const { userName, idCard, cardNumber = '', telephone } = call.fields
  if (!userName || !/^\d{17}[\dXx]$/.test(idCard)) rejectRequest('姓名或身份证号有误')
  if (!/^\d{16,19}$/.test(cardNumber)) rejectRequest('银行卡号有误，请检查')
  if (!/^1\d{10}$/.test(telephone)) rejectRequest('预留手机号有误')
  if (mine(call).some(({ number }) => number === cardNumber)) rejectRequest('该银行卡已绑定')
  return cardNumber
}

export default defineEndpoints({
  memberQueryCardList: (call) =>
    mine(call).map(({ id, agreeId, bankName, number }) => ({
      id,
      agreeId,
      bankName,
      cardNumber: `**** ${number.slice(-4)}`,
    })),

  memberSaveCardSendSms: (call) => sendBankCode(call, checked(call), '您正在绑定银行卡，验证码'),

  memberSaveCardConfirm: (call) => {
    const { db, requireUser, fields } = call
    const number = checked(call)
    takeBankCode(call, number, fields.thpInfo, fields.smsCode)
    const id = db.createId()
    cards(db).push({ id, userId: requireUser().userId, agreeId: `agree${id}`, bankName: bankOf(number), number })
  },

  unBindCard: (call) => {
    const all = cards(call.db)
    const card = mine(call).find(({ id, agreeId }) => String(id) === call.fields.id && agreeId === call.fields.agreeid)
    if (!card) rejectRequest('银行卡不存在')
    all.splice(all.indexOf(card), 1)
  },
})
