/** Lists, adds and removes the user's mock debit cards for "快捷支付" (quick payment). No bank is involved. */

import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { getBankCards, getBankName, getCardsOfUser, sendBankSms, verifyBankSms } from './bank'

/**
 * Returns the number of the card that the user wants to bind. Rejects the call if any detail of the card is invalid.
 */
function parseNewCardNumber(call: Call): string {
  const { userName, idCard, cardNumber, telephone } = call.fields
  if (!userName || !/^\d{17}[\dXx]$/.test(idCard)) throwRejection('姓名或身份证号有误')
  if (!/^\d{16,19}$/.test(cardNumber)) throwRejection('银行卡号有误，请检查')
  if (!/^1\d{10}$/.test(telephone)) throwRejection('预留手机号有误')
  if (getCardsOfUser(call).some(({ number }) => number === cardNumber)) throwRejection('该银行卡已绑定')
  return cardNumber
}

export default defineEndpoints({
  /** The user's cards. */
  memberQueryCardList: (call) =>
    getCardsOfUser(call).map(({ id, agreeId, bankName, number }) => ({
      id,
      agreeId,
      bankName,
      cardNumber: `**** ${number.slice(-4)}`,
    })),

  /** Sends a code, with which the user confirms that the card is theirs. */
  memberSaveCardSendSms: (call) => {
    const cardNumber = parseNewCardNumber(call)
    return sendBankSms(call, cardNumber, '您正在绑定银行卡，验证码')
  },

  /** Adds the card after the user has entered the code. */
  memberSaveCardConfirm: (call) => {
    const { db, requireUser, fields } = call
    const number = parseNewCardNumber(call)
    verifyBankSms(call, number, fields.thpInfo, fields.smsCode) // `thpInfo` is the reference of the SMS code.
    const id = db.createId()
    getBankCards(db).push({
      id,
      userId: requireUser().userId,
      agreeId: `agree${id}`,
      bankName: getBankName(number),
      number,
    })
  },

  /** Removes a card. */
  unBindCard: (call) => {
    const { id, agreeid: agreeId } = call.fields // The app sends this field in lower case.
    const card = getCardsOfUser(call).find((candidate) => String(candidate.id) === id && candidate.agreeId === agreeId)
    if (!card) throwRejection('银行卡不存在')
    const allCards = getBankCards(call.db)
    allCards.splice(allCards.indexOf(card), 1)
  },
})
