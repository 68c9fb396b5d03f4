import { defineEndpoints, rejectRequest, rejectWithCode } from '../core/endpoints'
import { DAY, inMilliseconds } from '../core/time'
import { defineTable } from '../core/database'
import { getQrCodePath } from '../core/pictures/qrCode'

/** The codes inside printed books, with which users check whether a book is genuine. */

const PHONE_MISSING = 201

const BOOKS = [
  {
    bookId: 1,
    bookName: '陪孩子睡个好觉',
    teacherName: '林老师',
    imgUrl: '/static/tall/sleep-1.png',
    authenticWelfare: '添加客服，免费领取配套音频课',
    price: '49.80',
  },
  {
    bookId: 2,
    bookName: '一日三餐，吃出健康',
    teacherName: '周老师',
    imgUrl: '/static/tall/food-1.png',
    authenticWelfare: undefined,
    price: 56,
  },
]

interface BookCode {
  book: (typeof BOOKS)[number]
  /** When the code was used. */
  verifyTime?: number
}

const bookCodes = defineTable(
  (db) =>
    new Map<string, BookCode>([
      ['88880001', { book: BOOKS[0] }],
      ['88880002', { book: BOOKS[1] }],
      ['88880003', { book: BOOKS[0], verifyTime: db.now() - 12 * DAY }],
    ]),
)

export default defineEndpoints({
  /** The app calls this twice: first to find the book, and then with the `bookId`. Only the second call uses up the code. */
  shopAntiFake: ({ db, fields, requireUser, origin }) => {
    if (!requireUser().telephone) rejectWithCode(PHONE_MISSING, '请先绑定手机号')
    const code = bookCodes(db).get(fields.securityCode)
    const isOtherBook = fields.bookId && Number(fields.bookId) !== code?.book.bookId
    if (!code || isOtherBook) rejectRequest('防伪码不存在，请核对后再试')
    const verification = code.verifyTime ? 1 : 0
    if (fields.bookId) code.verifyTime ??= db.now()
    return {
      ...code.book,
      verification,
      verifyTime: inMilliseconds(code.verifyTime),
      certificateTime: inMilliseconds(code.verifyTime),
      qrCodeUrl: getQrCodePath(`${origin}/pages/mine/mine`),
      pressName: '家庭健康出版社',
      edition: '2024年3月第1版',
      impression: '2024年9月第3次印刷',
    }
  },
})
