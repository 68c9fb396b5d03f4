import { family, refuse } from '../core/family'
import { DAY, inMs } from '../core/time'
import { slice } from '../core/world'
import { qrPicture } from '../core/pictures/qrCode'

/** The codes under the coating of printed books. */

const NO_PHONE = 201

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

const codes = slice(
  (world) =>
    new Map<string, { book: (typeof BOOKS)[number]; verifyTime?: number }>([
      ['88880001', { book: BOOKS[0] }],
      ['88880002', { book: BOOKS[1] }],
      ['88880003', { book: BOOKS[0], verifyTime: world.now() - 12 * DAY }],
    ]),
)

export default family({
  /** One check asks twice; only the second call, which names the book, uses the code up. */
  shopAntiFake: ({ world, fields, me, origin }) => {
    if (!me().telephone) refuse(NO_PHONE, '请先绑定手机号')
    const code = codes(world).get(fields.securityCode)
    if (!code || (fields.bookId && Number(fields.bookId) !== code.book.bookId)) refuse(1, '防伪码不存在，请核对后再试')
    const verification = code.verifyTime ? 1 : 0
    if (fields.bookId) code.verifyTime ??= world.now()
    return {
      ...code.book,
      verification,
      verifyTime: inMs(code.verifyTime),
      certificateTime: inMs(code.verifyTime),
      qrCodeUrl: qrPicture(`${origin}/pages/mine/mine`),
      pressName: '家庭健康出版社',
      edition: '2024年3月第1版',
      impression: '2024年9月第3次印刷',
    }
  },
})
