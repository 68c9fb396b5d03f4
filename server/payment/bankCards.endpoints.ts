import { bankOf, cards, sendBankCode, takeBankCode } from './bank'
import { family, refuse, type Call } from '../core/family'

/** Binding a debit card for quick payment, and letting go of it. */

const mine = ({ world, me }: Call) => {
  const { userId } = me()
  return cards(world).filter((one) => one.userId === userId)
}

function checked(call: Call): string {
  const { userName, idCard, cardNumber = '', telephone } = call.fields
  if (!userName || !/^\d{17}[\dXx]$/.test(idCard)) refuse(1, '姓名或身份证号有误')
  if (!/^\d{16,19}$/.test(cardNumber)) refuse(1, '银行卡号有误，请检查')
  if (!/^1\d{10}$/.test(telephone)) refuse(1, '预留手机号有误')
  if (mine(call).some(({ number }) => number === cardNumber)) refuse(1, '该银行卡已绑定')
  return cardNumber
}

export default family({
  memberQueryCardList: (call) =>
    mine(call).map(({ id, agreeId, bankName, number }) => ({
      id,
      agreeId,
      bankName,
      cardNumber: `**** ${number.slice(-4)}`,
    })),

  memberSaveCardSendSms: (call) => sendBankCode(call, checked(call), '您正在绑定银行卡，验证码'),

  memberSaveCardConfirm: (call) => {
    const { world, me, fields } = call
    const number = checked(call)
    takeBankCode(call, number, fields.thpInfo, fields.smsCode)
    const id = world.id()
    cards(world).push({ id, userId: me().userId, agreeId: `agree${id}`, bankName: bankOf(number), number })
  },

  unBindCard: (call) => {
    const all = cards(call.world)
    const card = mine(call).find(({ id, agreeId }) => String(id) === call.fields.id && agreeId === call.fields.agreeid)
    if (!card) refuse(1, '银行卡不存在')
    all.splice(all.indexOf(card), 1)
  },
})
