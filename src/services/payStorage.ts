import { parseRoute, type Page } from '@/navigation'
import { clearLaunchArguments, getLaunchArguments } from '@/platform/runtime'
import { storage } from '@/platform/storage'
import { METHOD, type Method, type QueryType } from './payCodes'

/**
 * What pages tell each other about a payment through storage: the order for the result page, a flag for the page whose content
 * was bought, and the result that a payment channel has reported.
 */

const ORDER_KEYS = {
  orderNo: 'payOrderNo',
  orderId: 'payOrderId',
  /** The order number of a course or an electronic ticket. */
  contentOrderNo: 'payCourseOrderId',
  method: 'payType',
  queryType: 'queryType',
  businessId: 'businessId',
  /** With these two the result page finds the ticket for a class. */
  ticketType: 'payOrderType',
  activityId: 'payOrderActivityId',
  /** With these two it finds the training for which the user has booked a room and meals. */
  lodgingTicket: 'accMealTicketId',
  lodgingProject: 'accMealProjectKey',
} as const
type OrderField = keyof typeof ORDER_KEYS

interface StoredOrder extends Partial<Record<OrderField, number | string>> {
  orderNo?: string
  contentOrderNo?: string
  method?: Method
  queryType?: QueryType
}

/** Stores fields of the order that the next result page shows. A field that is `undefined` is removed. */
export function storeOrder(order: StoredOrder) {
  for (const [field, value] of Object.entries(order)) {
    if (value === undefined) storage.remove(ORDER_KEYS[field as OrderField])
    else storage.set(ORDER_KEYS[field as OrderField], value)
  }
}
export const readStoredOrder = (): StoredOrder =>
  Object.fromEntries(Object.entries(ORDER_KEYS).map(([field, key]) => [field, storage.get(key)]))
export const clearStoredOrder = (...fields: OrderField[]) =>
  fields.forEach((field) => storage.remove(ORDER_KEYS[field]))

/** Tells the page that shows the bought content that it was paid for. The value is only a 1, so a second record names the page. */
export type PaidFlag = 'pay' | 'trendPaySuccess' | 'mutualPaySuccess' | 'practicalClassPaySuccess'
const pageKey = (flag: PaidFlag) => `${flag}For`

/** `pageAddress` is the path and query of the page that may take the flag. Without one, any page may. */
export function setPaidFlag(flag: PaidFlag, pageAddress: unknown) {
  storage.set(flag, 1)
  storage.set(pageKey(flag), pageAddress)
}

/** Returns whether the flag is set for this page, and removes it if so. */
export function takePaidFlag(flag: PaidFlag, page: Page): boolean {
  if (Number(storage.get(flag)) !== 1) return false
  const pageAddress = storage.get(pageKey(flag))
  if (typeof pageAddress === 'string' && !showsSameContent(page, pageAddress)) return false
  storage.remove(flag)
  storage.remove(pageKey(flag))
  return true
}

/** The first parameter of an address is the content's id. The others may differ, since they say how the user came there. */
function showsSameContent(page: Page, address: string): boolean {
  const { path, query } = parseRoute(address)
  const [idParam] = Object.keys(query)
  return page.path === path && page.query[idParam] === query[idParam]
}

/**
 * The cashier's mini program reopens the app with the text "success" or "error", and the page for bank cards stores the same
 * texts. Neither says which order is meant.
 */
type ChannelResult = 'paid' | 'unpaid'
const channelResults = new Map<string | undefined, ChannelResult>([
  ['success', 'paid'],
  ['error', 'unpaid'],
])
const CARD_RESULT_KEY = 'fastPayStatus'

export function storeCardResult(result?: ChannelResult) {
  if (result) storage.set(CARD_RESULT_KEY, result === 'paid' ? 'success' : 'error')
  else storage.remove(CARD_RESULT_KEY)
}

/** The result that the payment method has reported, if it is one that reports any. */
export async function readChannelResult(method: Method): Promise<ChannelResult | undefined> {
  if (method === METHOD.CARD) return channelResults.get(storage.get<string>(CARD_RESULT_KEY))
  if (method === METHOD.CASHIER) return channelResults.get(await getLaunchArguments())
}

export async function clearChannelResult() {
  storage.remove(CARD_RESULT_KEY)
  const isLaunchedByCashier = channelResults.has(await getLaunchArguments())
  if (isLaunchedByCashier) await clearLaunchArguments()
}
