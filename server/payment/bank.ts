/**
 * A mock of the bank behind "快捷支付" (quick payment): users bind a debit card to their account, and then pay with it.
 * They confirm each step with an SMS code.
 */

import { randomInt } from 'node:crypto'
import { defineTable } from '../core/database'
import { throwRejection, type Call } from '../core/endpoints'

interface BankCard {
  id: number
  userId: number
  /** The bank's reference for the bound card. */
  agreeId: string
  bankName: string
  number: string
}
export const getBankCards = defineTable<BankCard[]>(() => [])

/** Returns the cards of the user who is logged in. */
export const getCardsOfUser = ({ db, requireUser }: Call) => {
  const { userId } = requireUser()
  return getBankCards(db).filter((card) => card.userId === userId)
}

/** The banks by the first digits of their cards. */
const BANK_NAMES: Record<string, string> = {
  6222: '工商银行',
  6217: '建设银行',
  6228: '农业银行',
  6216: '中国银行',
  6226: '民生银行',
  6229: '兴业银行',
  6225: '浦发银行',
  6210: '邮储银行',
  6230: '华夏银行',
  6214: '中信银行',
  6221: '江苏银行',
}
export const getBankName = (cardNumber: string) => BANK_NAMES[cardNumber.slice(0, 4)] ?? '银联储蓄卡'

interface SmsCode {
  code: string
  /** Identifies what the user confirms with the code, such as the payment of one order with one card. */
  purpose: string
}

/** The unused codes. The keys are the references that the app sends back with the codes. */
export const getBankSmsCodes = defineTable<Map<string, SmsCode>>(() => new Map())

/**
 * Creates an SMS code, and writes the SMS to the server's log instead of sending it. Returns the reference of the code.
 * The app knows it as `thpinfo`. To check the code, pass the same `purpose` to `verifyBankSms`.
 */
export function sendBankSms({ db, log }: Call, purpose: string, text: string): string {
  const code = String(randomInt(100_000, 1_000_000))
  const reference = `thp${db.createId()}`
  getBankSmsCodes(db).set(reference, { code, purpose })
  log(`SMS from the bank: ${text} ${code}`)
  return reference
}

/** Rejects the call unless the code was sent for this purpose. Each code can be used once. */
export function verifyBankSms({ db }: Call, purpose: string, reference: string, code: string) {
  const smsCode = getBankSmsCodes(db).get(reference)
  const isValid = smsCode?.purpose === purpose && smsCode.code === code
  if (!isValid) throwRejection('短信验证码错误')
  getBankSmsCodes(db).delete(reference)
}
