import type { Fields } from '@/apis/http'
import type { PriceInfo } from '@/apis/records/payment'
import type { Method, QueryType } from '@/services/payCodes'
import type { TrainingPayment } from '@/services/handovers'
import type { Amount } from '@/utils/prices'

/**
 * What kind of thing is bought. It decides how the server is asked for the payment
 * (`purposes.ts`), and what follows (`reactions.ts`).
 */
export type Purpose =
  /** A course, a column of courses, or the membership. */
  | 'course'
  /** A column or the membership, bought from another user's poster. */
  | 'newColumn'
  /** Access to a team column for some days. */
  | 'team'
  /** A tip for a post or comment in the learning circle. */
  | 'postTip'
  /** A tip for a chat lesson. */
  | 'lessonTip'
  /** A ticket to a training, or an electronic ticket. */
  | 'ticket'
  /** Lodging and meals at a training. */
  | 'lodging'
  /** A ticket to a practical class, or a deposit for it. */
  | 'offlineClass'
  /** A ticket for users who attend a practical class again. */
  | 'retrainTicket'
  /** The registration for an exam. */
  | 'exam'
  /** Products of the shop. */
  | 'goods'

/** The thing that is bought. Products with the same `kind` and `id` are the same, on whichever page they are sold. */
export interface Product {
  kind: string
  id: number | string
  /** Shown in messages about the payment if the user is on another page by then. */
  name?: string
  /**
   * For tips from the coin balance: the balance afterwards, in cents. After a lost
   * response it shows whether coins were taken.
   */
  balanceAfterPurchase?: number
  /**
   * For tips: the user has never tipped here before. If the response is lost and a tip
   * is found, this payment has succeeded.
   */
  isFirst?: boolean
}

/** The route to open after the payment, or the training payment that has to be confirmed first. */
export type PayTarget = string | TrainingPayment

/** What the user has chosen in the pay sheet. */
export interface PaymentChoice {
  /** Missing if there is nothing to pay. */
  method?: Method
  /** What is left to pay after beans, in yuan. */
  amount: string
  /** The beans to use, as the server expects them: "0" for none. */
  beans: string
}

/** The order that a page has created, or an existing one that the user now pays for. */
export interface Order {
  orderNo: string
  /** May be missing for shop and exam orders, which the server finds by their `orderNo`. */
  orderId?: number | string
  /**
   * The price according to the server, if it can differ from the one in the pay sheet. With 0 no money is asked for.
   */
  amount?: Amount
  /** Replaces the page's own `product`, if only the order tells it. */
  product?: Product
  /** Replaces the page's own `target`. */
  target?: PayTarget
  /** Further fields of the pay request, such as the promoter or the live room. */
  payFields?: Fields
  /** Fields that are different or additional when the user pays with a bank card. */
  cardFields?: Fields
  /** The kind of product. If it is missing, the `queryType` of the `Offer` is used. */
  queryType?: QueryType
  /** Only for practical classes: the id of the class. If it is missing, the `businessId` of the `Offer` is used. */
  businessId?: number | string
  /** The order was placed for a live room, and the user returns there after the payment. */
  isFromLiveRoom?: boolean
}

/** What the pay sheet offers. */
export interface Offer {
  /**
   * `general` (the default) has beans and payment methods, `column` also the discount for users with a membership,
   * `team` shows price and validity and is always paid through WeChat, `plain` has payment methods only.
   */
  variant?: 'general' | 'column' | 'team' | 'plain'
  priceInfo: PriceInfo
  /** The kind of product. It decides which payment methods the server accepts. */
  queryType?: QueryType
  /** Only for practical classes: the id of the class, which can accept other payment methods. */
  businessId?: number | string
  /** When the order closes, in ms. After that the user can't pay any more. */
  expiresAt?: number
}

export interface PurchaseOptions {
  /** What the user is buying at the moment. */
  getProduct(): Product
  /**
   * What to open after the payment. The first parameter of a route has to identify the content, since the page that
   * opens recognizes its purchase by it.
   */
  getTarget(): PayTarget
  /**
   * Creates the order, or returns the one to pay for. It runs once, after the user has confirmed. If it returns
   * `null`, there is no order, and the user is told so. If it returns `userInformed`, there is no order either,
   * but the page has told the user why.
   */
  createOrder(choice: PaymentChoice): Promise<Order | 'userInformed' | null> | Order | 'userInformed'
  /**
   * Sends the request that pays from the coin balance. It runs in place of `createOrder` if `usesCoins` is true.
   */
  payWithCoins?(choice: PaymentChoice): Promise<unknown>
  /**
   * Reloads the page's record, and resolves with whether the user owns the product, or with nothing if that can't be
   * loaded. It runs whenever the result of a payment is in doubt. Leave it out for what can be bought repeatedly.
   */
  refreshOwnership?(product: Product): Promise<boolean | undefined>
  /** Runs if the order was created, but the payment could not be started. */
  onPaymentNotStarted?(order: Order, error: unknown): unknown
}

export interface Purchase {
  /** Nothing can be bought now: a price is being loaded, or a payment is under way. */
  readonly isLocked: boolean
  /** What the pay sheet shows, or nothing while it is closed. */
  readonly sheetOffer: Offer | undefined
  /**
   * The user pays from the coin balance. That is so on iOS: always for tips and team columns, for
   * other content while `sellsForCoins()`.
   */
  readonly usesCoins: boolean
  /**
   * Opens the pay sheet, with an offer or a function that loads one. If coins pay, most purchases do without the sheet.
   */
  start(offer: Offer | (() => Promise<Offer>)): Promise<void>
  /** Closes the pay sheet without buying. */
  closeSheet(): void
  /** Pays with what the user has chosen. The pay sheet calls it; a page without a pay sheet calls it itself. */
  pay(choice?: Partial<PaymentChoice>): Promise<void>
}
