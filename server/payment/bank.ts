import { defineTable } from '../core/database'
import { rejectRequest, type Call } from '../core/endpoints'

/**
 * The bank behind "快捷支付": users bind a debit card to their account, and then pay with it. The bank confirms each step
 * with an SMS code.
 */

interface BankCard {
  id: number
  userId: number
  /** The bank's reference for the bound card. */
  agreeId: string
  bankName: string
  number: string
}
export const getBankCards = defineTable<BankCard[]>(() => [])

export const getOwnCards = ({ db, requireUser }: Call) => {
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
  /** What the user confirms with the code, such as the payment of one order with one card. */
  purpose: string
}
/** The codes that were sent and not used yet, by the reference that the app sends back together with the code. */
export const getBankSmsCodes = defineTable<Map<string, SmsCode>>(() => new Map())

/** Sends a code to the user's phone, which is the server's log. Returns the code's reference. */
export function sendBankSms({ db, log }: Call, purpose: string, text: string): string {
  const code = String(100_000 + Math.floor(Math.random() * 900_000))
  const reference = `thp${db.createId()}`
  getBankSmsCodes(db).set(reference, { code, purpose })
  log(`SMS from the bank: ${text} ${code}`)
  return reference
}

/** Rejects the call unless the code was sent for this purpose. Each code can be used once. */
export function verifyBankSms({ db }: Call, purpose: string, reference = '', code = '') {
  const smsCode = getBankSmsCodes(db).get(reference)
  const isValid = smsCode?.purpose === purpose && smsCode.code === code
  if (!isValid) rejectRequest('短信验证码错误')
  getBankSmsCodes(db).delete(reference)
}
