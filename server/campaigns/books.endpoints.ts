/**
 * The endpoint with which users verify that a printed book is genuine. Each book contains a code for this. The first
 * verification uses up the code. After that, the app warns the user that somebody else has verified a book with this
 * code.
 */

import { VERIFICATION } from '../../src/apis/records/bookVerification'
import { defineTable } from '../core/database'
import { defineEndpoints, throwRejection, throwRejectionWithCode, RESPONSE_CODE } from '../core/endpoints'
import { getQrCodePath } from '../core/pictures/qrCode'
import { DAY, sendAsMilliseconds } from '../core/time'

interface Book {
  bookId: number
  bookName: string
  teacherName: string
  imgUrl: string
  /** A gift for buyers of the genuine book. */
  authenticWelfare: string | undefined
  /** Some prices are strings and others are numbers, because the real server sends both. */
  price: number | string
}

const SLEEP_BOOK: Book = {
  bookId: 1,
  bookName: '陪孩子睡个好觉',
  teacherName: '林老师',
  imgUrl: '/static/tall/sleep-1.png',
  authenticWelfare: '添加客服，免费领取配套音频课',
  price: '49.80',
}
const FOOD_BOOK: Book = {
  bookId: 2,
  bookName: '一日三餐，吃出健康',
  teacherName: '周老师',
  imgUrl: '/static/tall/food-1.png',
  authenticWelfare: undefined,
  price: 56,
}

interface SecurityCode {
  book: Book
  /** Missing until the code is used. */
  usedAt?: number
}

const getSecurityCodes = defineTable(
  (db) =>
    new Map<string, SecurityCode>([
      ['88880001', { book: SLEEP_BOOK }],
      ['88880002', { book: FOOD_BOOK }],
      ['88880003', { book: SLEEP_BOOK, usedAt: db.now() - 12 * DAY }],
    ]),
)

export default defineEndpoints({
  /**
   * Verifies a code. The app sends two requests: the first without a `bookId`, to find the book, and the second with
   * the `bookId`. Only the second request uses up the code.
   */
  shopAntiFake({ db, fields, requireUser, origin }) {
    if (!requireUser().telephone) throwRejectionWithCode(RESPONSE_CODE.PHONE_REQUIRED, '请先绑定手机号')
    const securityCode = getSecurityCodes(db).get(fields.securityCode)
    const isOtherBook = fields.bookId && Number(fields.bookId) !== securityCode?.book.bookId
    if (!securityCode || isOtherBook) throwRejection('防伪码不存在，请核对后再试')

    const wasAlreadyUsed = securityCode.usedAt !== undefined
    if (fields.bookId) securityCode.usedAt ??= db.now()
    return {
      ...securityCode.book,
      verification: wasAlreadyUsed ? VERIFICATION.ALREADY_USED : VERIFICATION.GENUINE,
      verifyTime: sendAsMilliseconds(securityCode.usedAt),
      certificateTime: sendAsMilliseconds(securityCode.usedAt),
      // On the real server, this is the QR code of the customer service. Here, any link will do.
      qrCodeUrl: getQrCodePath(`${origin}/pages/mine/mine`),
      pressName: '家庭健康出版社',
      edition: '2024年3月第1版',
      impression: '2024年9月第3次印刷',
    }
  },
})
