import { parseRoute, type Page } from '@/navigation'
import { clearLaunchArguments, launchArguments } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { METHOD, type Method, type QueryType } from './payCodes'

/**
 * What pages tell each other of a payment through storage: the order that a result page asks about, the mark for the page
 * that shows what was bought, and the channels' word.
 */

const KEYS = {
  orderNo: 'payOrderNo',
  orderId: 'payOrderId',
  /** Of a course or an electronic ticket. */
  contentOrderNo: 'payCourseOrderId',
  method: 'payType',
  queryType: 'queryType',
  businessId: 'businessId',
  /** By these the result page finds the ticket of a class… */
  ticketType: 'payOrderType',
  activityId: 'payOrderActivityId',
  /** …and the training that somebody has booked bed and meals for. */
  lodgingTicket: 'accMealTicketId',
  lodgingProject: 'accMealProjectKey',
} as const
type Field = keyof typeof KEYS

interface StoredOrder extends Partial<Record<Field, number | string>> {
  orderNo?: string
  contentOrderNo?: string
  method?: Method
  queryType?: QueryType
}

/** Result pages know their order only by these records, which the next order replaces and a login's end removes. */
export function writeOrder(order: StoredOrder) {
  for (const [field, value] of Object.entries(order)) {
    if (value === undefined) storage.remove(KEYS[field as Field])
    else storage.set(KEYS[field as Field], value)
  }
}
export const readOrder = (): StoredOrder =>
  Object.fromEntries(Object.entries(KEYS).map(([field, key]) => [field, storage.get(key)]))
export const forgetOrder = (...fields: Field[]) => fields.forEach((field) => storage.remove(KEYS[field]))

/** A paid order leaves a mark for the page that shows what it brought. The mark is a bare 1, so whose it is stands beside it. */
export type Mark = 'pay' | 'trendPaySuccess' | 'mutualPaySuccess' | 'practicalClassPaySuccess'

const addressee = (mark: Mark) => `${mark}For`

export function leaveMark(mark: Mark, target: unknown) {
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

/** What the channel of this payment has left for the app. */
export async function wordOf(method: Method): Promise<Word | undefined> {
  if (method === METHOD.CARD) return words.get(storage.get<string>(CARD_WORD))
  if (method === METHOD.CASHIER) return words.get(await launchArguments())
}

export async function clearWord() {
  storage.remove(CARD_WORD)
  if (words.has(await launchArguments())) await clearLaunchArguments()
}
