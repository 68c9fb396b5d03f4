import { onShow, parseRoute, topPage, usePage, type Page } from '@/navigation'
import { clearLaunchArguments, launchArguments } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { METHOD } from '@/services/payCodes'
import { records, type Payment } from './payments'
import { isOver, onPaid } from './life'
import { trades } from './trades'
import type { PayTarget } from './types'

/**
 * What pages tell each other of a payment through storage: the order that a result page asks about, the mark for the page
 * that shows what was bought, and the channels' word.
 */

/** Result pages know their order only by these records, which the next order replaces and a login's end removes. */
export function writeOrder({ purpose, orderNo, orderId, method, queryType, businessId }: Payment) {
  const { record } = trades[purpose]
  const records = {
    ...(record ? { [record]: orderNo } : { payOrderNo: orderNo, payOrderId: orderId }),
    payType: method,
    queryType,
    businessId,
  }
  for (const [key, value] of Object.entries(records)) {
    if (value === undefined) storage.remove(key)
    else storage.set(key, value)
  }
}

/** Before an outcome opens its page, however late. Content has no result page, and coins make no order. */
export function renewOrder(payment: Payment) {
  if (payment.orderNo && !trades[payment.purpose].record) writeOrder(payment)
}

/** A paid order leaves a mark for the page that shows what it brought. The mark is a bare 1, so whose it is stands beside it. */
export type Mark = 'pay' | 'trendPaySuccess' | 'mutualPaySuccess' | 'practicalClassPaySuccess'

const addressee = (mark: Mark) => `${mark}For`

export function leaveMark(mark: Mark, target: PayTarget) {
  storage.set(mark, 1)
  storage.set(addressee(mark), target)
}

/** An address names its subject first. What follows (a teacher, a promoter) differs with the way that one came. */
function isAbout(page: Page, address: string): boolean {
  const { path, query } = parseRoute(address)
  const [subject] = Object.keys(query)
  return page.path === path && page.query[subject] === query[subject]
}

/** Answers whether the mark was there for this page, and takes it away if so. */
export function takeMark(mark: Mark, page: Page): boolean {
  const address = storage.get(addressee(mark))
  if (Number(storage.get(mark)) !== 1 || (typeof address === 'string' && !isAbout(page, address))) return false
  storage.remove(mark)
  storage.remove(addressee(mark))
  return true
}

/**
 * For the page that a purchase names as its `target`, to show what was bought (a heart, a group's code):
 * once, on its next show or when the payment ends under its eyes.
 */
export function useBought(mark: Exclude<Mark, 'pay'>, run: () => unknown) {
  const page = usePage()
  const look = () => {
    if (topPage.value === page && takeMark(mark, page)) run()
  }
  onShow(look)
  onPaid(look)
}

/** The cashier reopens the app with "success" or "error"; the card page leaves the same words in a record. Neither names its order. */
const CARD_WORD = 'fastPayStatus'
type Word = 'paid' | 'unpaid'
const words = new Map<string | undefined, Word>([
  ['success', 'paid'],
  ['error', 'unpaid'],
])

export function leaveCardWord(word?: Word) {
  if (word) storage.set(CARD_WORD, word === 'paid' ? 'success' : 'error')
  else storage.remove(CARD_WORD)
}

/** Another cashier may still speak in this one's place. */
const isAmbiguous = ({ since }: Payment) =>
  records
    .all()
    .some(
      (one) =>
        one.since !== since &&
        one.method === METHOD.CASHIER &&
        !one.free &&
        !one.heard &&
        !isOver({ ...one, closes: undefined }),
    )

/** What the channel of this payment has left for the app. */
export async function wordOf(payment: Payment): Promise<Word | undefined> {
  if (payment.method === METHOD.CARD) return words.get(storage.get<string>(CARD_WORD))
  if (payment.method === METHOD.CASHIER && !isAmbiguous(payment)) return words.get(await launchArguments())
}

export async function clearWord() {
  storage.remove(CARD_WORD)
  if (words.has(await launchArguments())) await clearLaunchArguments()
}
