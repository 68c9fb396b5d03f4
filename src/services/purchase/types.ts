import type { Fields } from '@/apis/http'
import type { PriceInfo } from '@/apis/records/payment'
import type { Method, QueryType } from '@/services/payCodes'
import type { TrainingPayment } from '@/services/training'
import type { Amount } from '@/utils/prices'

/** What is bought. It decides how the money is asked for (`trades.ts`) and where the outcome leads (`endings.ts`). */
export type Purpose =
  | 'course'
  | 'newColumn'
  | 'team'
  | 'postTip'
  | 'lessonTip'
  | 'ticket'
  | 'lodging'
  | 'offlineClass'
  | 'retrainTicket'
  | 'exam'
  | 'goods'

/** The thing itself. Two orders with the same `kind` and `id` buy the same, on whichever page they were made. */
export interface Product {
  kind: string
  id: number | string
  /** What news of its payment calls it, when that comes on another page. */
  name?: string
  /** The coins that it leaves, in cents: the balance tells whether they were taken where no record does. */
  leaves?: number
  /** Nothing of the kind stood there before, so that a record of it can only be this one. */
  first?: boolean
}

/** The page to open once it is paid, or the training payment to wait for. */
export type PayTarget = string | TrainingPayment

/** What the member settled on in the pay sheet. */
export interface Choice {
  /** Missing where there is nothing to pay. */
  method?: Method
  /** What is left to pay, in yuan. */
  amount: string
  /** The beans that the order takes, as the server wants them: "0" for none. */
  integral: string
}

/** The order that a page has made, or found. */
export interface Order {
  orderNo: string
  /** Only the shop and the exams can do without it. */
  orderId?: number | string
  /** Where the server had the last word on the price. 0 asks no channel for money. */
  amount?: Amount
  /** Where only the order tells them. */
  product?: Product
  target?: PayTarget
  /** What the pay request says besides order and method: the promoter, fields of a live room. */
  request?: Fields
  /** What payment by bank card says differently. */
  card?: Fields
  /** By these the server finds the payment; the pay sheet's own count where they're missing. */
  queryType?: QueryType
  businessId?: number | string
  /** It was placed for a live room, and leads back there. */
  live?: boolean
}

/**
 * The pay sheet's variants: `general` with beans and methods, `column` with the member's price,
 * `team` always by WeChat, with price and validity, `plain` with the methods alone.
 */
export interface Offer {
  form?: 'general' | 'column' | 'team' | 'plain'
  info: PriceInfo
  /** For which business the server is asked what methods it takes. */
  queryType?: QueryType
  businessId?: number | string
  /** When the order that it is for closes, in ms. Nobody pays after that. */
  closes?: number
}

export interface PurchaseOptions {
  /** What is being bought just now. */
  product(): Product
  /** Where a paid order leads; the order may name another target. An address names its subject first in its query. */
  target(): PayTarget
  /**
   * Makes the order, or finds the one to pay. Only a confirmed choice gets here, and once.
   * Of an empty answer the member is told; `false` means that the page has said itself why there is no order.
   */
  order(choice: Choice): Promise<Order | false | null> | Order | false
  /** Sends the request that pays from the coin balance. It takes the place of `order` wherever `byCoins` holds. */
  coins?(choice: Choice): Promise<unknown>
  /**
   * Loads the page's record again, and answers whether the member has the product now; nothing if it couldn't be
   * loaded. Asked whenever the end of a purchase is in doubt. Leave it out for what can be bought again and again.
   */
  owned?(product: Product): Promise<boolean | undefined>
  /** The order was made, and no channel could be asked for the money. By default the page just stays. */
  stranded?(order: Order, failure: unknown): unknown
}

export interface Purchase {
  /** While a price is fetched, and from the confirmed choice until it may be bought again. */
  readonly locked: boolean
  /** What the pay sheet shows; nothing while it is closed. */
  readonly sheet: Offer | undefined
  /** Coins pay for it: on iOS, for content while `sellsForCoins()`, for tips and team columns always. */
  readonly byCoins: boolean
  /** Opens the sheet, with an offer or a way to fetch one. Coins pay at once instead; for a team column after the sheet. */
  offer(offer: Offer | (() => Promise<Offer>)): Promise<void>
  /** Closes the sheet without buying. */
  close(): void
  pay(choice?: Partial<Choice>): Promise<void>
}
