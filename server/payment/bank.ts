import { rejectRequest, type Call } from '../core/endpoints'
import { defineTable } from '../core/database'

/** The bank behind quick payment: the cards that members have bound, and the SMS codes it wants for everything. */

interface Card {
  id: number
  userId: number
  agreeId: string
  bankName: string
  number: string
}
export const cards = defineTable<Card[]>(() => [])

/** Who issued a card, by its first digits. */
const BANKS: Record<string, string> = {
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
export const bankOf = (number: string) => BANKS[number.slice(0, 4)] ?? '银联储蓄卡'

interface Sent {
  code: string
  subject: string
}
/** The codes under way, by the reference that the app sends back with them. */
export const bankCodes = defineTable<Map<string, Sent>>(() => new Map())

/** Answers the reference; the code itself goes to the member's phone. */
export function sendBankCode({ db, log }: Call, subject: string, words: string): string {
  const code = String(100_000 + Math.floor(Math.random() * 900_000))
  const reference = `thp${db.createId()}`
  bankCodes(db).set(reference, { code, subject })
  log(`SMS from the bank: ${words} ${code}`)
  return reference
}

/** A code counts once, and only for what it was sent for. */
export function takeBankCode({ db }: Call, subject: string, reference = '', code = '') {
  const sent = bankCodes(db).get(reference)
  if (sent?.subject !== subject || sent.code !== code) rejectRequest('短信验证码错误')
  bankCodes(db).delete(reference)
}
