/** Inside each printed book is a code that proves that the book is genuine. A code can be used once. */

import { defineTable } from '../core/database'
import { defineEndpoints, rejectRequest, rejectWithCode } from '../core/endpoints'
import { getQrCodePath } from '../core/pictures/qrCode'
import { DAY, sendAsMilliseconds } from '../core/time'

/** The code with which the app learns that the user has to bind a phone number first. */
const PHONE_MISSING_CODE = 201

interface Book {
  bookId: number
  bookName: string
  teacherName: string
  imgUrl: string
  authenticWelfare: string | undefined
  /** The app has to read both types. */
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

interface BookCode {
  book: Book
  /** Missing until the code is used. */
  usedAt?: number
}

const getBookCodes = defineTable(
  (db) =>
    new Map<string, BookCode>([
      ['88880001', { book: SLEEP_BOOK }],
      ['88880002', { book: FOOD_BOOK }],
      ['88880003', { book: SLEEP_BOOK, usedAt: db.now() - 12 * DAY }],
    ]),
)

export default defineEndpoints({
  /**
   * The app calls this twice: first without a `bookId`, to find the book, and then with it. Only the second call uses
   * up the code.
   */
  shopAntiFake({ db, fields, requireUser, origin }) {
    if (!requireUser().telephone) rejectWithCode(PHONE_MISSING_CODE, '请先绑定手机号')
    const code = getBookCodes(db).get(fields.securityCode)
    const isForRequestedBook = !fields.bookId || Number(fields.bookId) === code?.book.bookId
    if (!code || !isForRequestedBook) rejectRequest('防伪码不存在，请核对后再试')

    const wasAlreadyUsed = code.usedAt !== undefined
    if (fields.bookId) code.usedAt ??= db.now()
    return {
      ...code.book,
      verification: Number(wasAlreadyUsed), // 0 proves that the book is genuine.
      verifyTime: sendAsMilliseconds(code.usedAt),
      certificateTime: sendAsMilliseconds(code.usedAt),
      qrCodeUrl: getQrCodePath(`${origin}/pages/mine/mine`),
      pressName: '家庭健康出版社',
      edition: '2024年3月第1版',
      impression: '2024年9月第3次印刷',
    }
  },
})
