import type { Fields } from '@/apis/http'
import type { PriceInfo } from '@/apis/records/payment'
import type { Page } from '@/navigation'
import type { TrainingPayment } from '@/services/handovers/payment'
import type { PayMethod, QueryType } from '@/services/payCodes'
import type { Amount } from '@/utils/prices'

/**
 * What the user pays for. The purpose decides how the app asks the server for the payment (`purposes.ts`), and what
 * follows (`reactions.ts`).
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
  /** Such as "course" or "exam". Ids are only unique among the products of a kind. */
  kind: string
  id: number | string
  /** Shown in messages about the payment if the user is on another page by then. */
  name?: string

  // Only for tips from the coin balance. These fields show whether the coins were taken if the response is lost.
  /** The balance if the payment succeeds, in cents. */
  balanceAfterPurchase?: number
  /** Whether the user has never tipped here before. If the server then knows of a tip, it is this one. */
  isFirst?: boolean
}

/**
 * The route to open after the payment. For a ticket to a training: what `finishTrainingPayment` needs to confirm the
 * ticket and to open the next page.
 */
export type PayTarget = string | TrainingPayment

/** What the user has chosen in the pay sheet. */
export interface PaymentChoice {
  /** Missing if there is nothing to pay. */
  method?: PayMethod
  /** What is left to pay after beans, in yuan. */
  amount: string
  /** How many beans to use: "0" for none. The server calls beans `integral`. */
  beans: string
}

/** The order that a page has created, or an existing one that the user now pays for. */
export interface Order {
  orderNo: string
  /** May be missing for shop and exam orders, which the server finds by their `orderNo`. */
  orderId?: number | string
  /**
   * The price according to the server, if it can differ from the one in the pay sheet. If it is 0, the order is paid
   * without a payment method.
   */
  amount?: Amount
  /** Replaces the result of `getProduct`, if the product is only known once there is an order. */
  product?: Product
  /** Replaces the result of `getPageAfterPayment`. */
  target?: PayTarget
  /** Further fields of the pay request, such as the promoter or the live room. */
  payFields?: Fields
  /** Fields that are different or additional when the user pays with a bank card. */
  cardFields?: Fields
  /** The server's code for the type of product. By default the one in `purposes.ts`, or else that of the `Offer`. */
  queryType?: QueryType
  /** Only for practical classes: the id of the class. If it is missing, the `businessId` of the `Offer` is used. */
  businessId?: number | string
  /** Whether the order was placed for a live room, to which the user returns after the payment. */
  returnsToLiveRoom?: boolean
}

/**
 * The result of `getOrderToPay`. `null`: the server has created no order, and `usePurchase` tells the user.
 * `userInformed`: the user can't pay now, and the page has told them why.
 */
export type CreatedOrder = Order | 'userInformed' | null

/** What the pay sheet offers. */
export interface Offer {
  variant?:
    /** The default: the user can pay with beans, and chooses a payment method. */
    | 'general'
    /** Like `general`, with the discount that some users get on a column. */
    | 'column'
    /** Like `general`, but with the validity of the column in place of a choice of payment methods. */
    | 'team'
    /** Payment methods only, without beans. */
    | 'plain'
  priceInfo: PriceInfo
  /** The server's code for the type of product. It decides which payment methods the server accepts. */
  queryType?: QueryType
  /** Only for practical classes: the id of the class, which can accept other payment methods. */
  businessId?: number | string
  /** When the order closes, in ms. 0 if the order never does, missing if that isn't known. */
  expiresAt?: number
}

/** What a page passes to `usePurchase`. */
export interface PurchaseOptions {
  /** Returns what the user is buying at the moment. */
  getProduct(): Product
  /**
   * Returns what to open after the payment. The first parameter of a route has to identify the content, since the page
   * that opens recognizes its purchase by it.
   */
  getPageAfterPayment(): PayTarget
  /** Creates the order, or returns the one to pay for. Runs once, after the user has confirmed. */
  getOrderToPay(choice: PaymentChoice): Promise<CreatedOrder> | CreatedOrder
  /** Sends the request that pays from the coin balance. Runs in place of `getOrderToPay` if `usesCoins` is true. */
  payWithCoins?(choice: PaymentChoice): Promise<unknown>
  /**
   * Reloads the page's record, and resolves with whether the user owns the product, or with `undefined` if the record
   * can't be loaded. Runs before lessons are sold, when a payment is confirmed, and while the result of a payment is
   * unknown.
   *
   * For a product that can be bought repeatedly, this has to tell whether the latest payment has succeeded. Leave it
   * out if the page can't find that out.
   */
  refreshOwnership?(product: Product): Promise<boolean | undefined>
  /** Runs when the pay sheet closes without a payment, for example because the user has canceled it. */
  onSheetCanceled?(): unknown
  /** Runs if the order was created, but the payment could not be started. */
  onPaymentNotStarted?(order: Order, error: unknown): unknown
}

/** The page on which a purchase takes place, and what the page has passed to `usePurchase`. */
export interface PurchaseContext {
  page: Page
  purpose: Purpose
  options: PurchaseOptions
}

/** What `usePurchase` returns. */
export interface Purchase {
  /** Whether nothing can be bought now, because a price is being loaded or a payment is under way. */
  readonly isLocked: boolean
  /** What the pay sheet shows. `undefined` while it is closed. */
  readonly sheetOffer: Offer | undefined
  /**
   * Whether the user pays from the coin balance. That is so on iOS: always for tips and team columns, and for other
   * content while `isContentPricedInCoins()`.
   */
  readonly usesCoins: boolean
  /**
   * Opens the pay sheet, with an offer or a function that loads one. Most purchases with coins skip the sheet, and take
   * the coins immediately or after a dialog.
   */
  start(offer: Offer | (() => Promise<Offer>)): Promise<void>
  /** Closes the pay sheet without buying. */
  closeSheet(): void
  /** Pays with what the user has chosen. The pay sheet calls it; a page without a pay sheet calls it itself. */
  pay(choice?: Partial<PaymentChoice>): Promise<void>
}
