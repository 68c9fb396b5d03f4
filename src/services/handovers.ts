import type { MemberRecord } from '@/apis/records/account'
import type { ClassMember } from '@/apis/records/cadres'
import type { CheckCategoryItem, MemberFriend } from '@/apis/records/selfCheck'
import type { CHECKOUT_SOURCE } from '@/apis/records/shop'
import type { ElectronicTicketDetail } from '@/apis/records/training'
import type { ShortVideoItem } from '@/apis/records/videos'
import { defineStoredRecord, defineStoredValue } from '@/platform/storedValue'
import { onLoginEnd } from '@/store/session'
import type { LiveTrade } from './live/contexts'
import type { Method, QueryType } from './payCodes'

/**
 * What one page leaves for another in local storage, because it is too large for the query, or because the other page
 * is open already. "A → B" means that page A stores the value and page B reads it.
 *
 * The start of the app needs some of the values. These are declared in other files, so that the start doesn't load all
 * others.
 *
 * Live rooms hand over purchases as well. These come from outside the app, so `live/contexts.ts` checks them.
 */

// Links and videos

/** `goLinkUrl` → the page for web addresses. */
export { webPageUrl } from './links'

/** A search, a gift or a video → the form on which the user writes about the item. */
export { contentSource } from '@/apis/contentSource'

/**
 * `openShortVideo` and the page of a past class → the pages that play short videos: the video with which they start.
 */
export { storeInitialVideo, takeInitialVideo } from './content'

/** The grid of favorite videos → the pager that a tap opens: the videos that are loaded already. */
export const favoriteVideos = defineStoredValue<ShortVideoItem[]>('collectVideoList')

// Lessons and campaigns

/** A page with messages → the page on which the user writes one: its title. */
export const messageTitle = defineStoredValue<string>('messageTitle')

/** The home page of the lantern quiz → its other pages. */
export const lanternQuizTitle = defineStoredValue<string>('lanternFestival')
/** The share sheet → the lantern quiz: 1 if the user has shared it, which gives them another attempt. */
export const lanternQuizSharedFlag = defineStoredValue<0 | 1>('shareLanternFestival')

// Accounts

/** The "mine" tab → the pages that it opens. */
export const ownMemberRecord = defineStoredValue<MemberRecord>('userInfos')
/** The "mine" tab → all pages: 1 for the accounts with which the app stores review the app. */
export const isReviewerFlag = defineStoredValue<MemberRecord['isReviewer']>('isReviewer')
/** The "mine" tab → the page that invites the user to share videos: a QR code, as the Base64 text of a PNG. */
export const videoSharerQrCode = defineStoredValue<string>('videoShareQrcode')

interface Country {
  countryName: string
  countryCode: string
}
/** The page with all countries → the form with the phone number to which the country's calling code belongs. */
export const chosenCountry = defineStoredValue<Country>('countryCode')

// Self-check

/** The friends page → the friend form. Kept in memory only, and empty for a new friend. */
export let friendToEdit: Partial<MemberFriend> = {}
export const setChangeFriend = (friend: Partial<MemberFriend>) => {
  friendToEdit = friend
}
onLoginEnd(() => setChangeFriend({}))

interface CheckSteps {
  formId: string
  /** The pages of the form, in their order. */
  paths: string[]
}
/** The introduction of a self-check form → the form's steps. */
export const checkSteps = defineStoredRecord<CheckSteps>({ formId: 'checkRouteFormId', paths: 'checkRoutePaths' })

/** One group of a category, such as the symptoms that are new since the previous check. */
export interface ComparedGroup {
  title: string
  subTitle: string
  count: number
  /** `isKicked` is false for symptoms and missing for everything else. This version of the app doesn't read it. */
  list: Array<CheckCategoryItem & { isKicked?: boolean }>
}
export interface ComparedCategory {
  mainTitle: string
  showMore: boolean
  mainId: number
  optionList: Array<{ title: string; count: number }>
  allArrayList: ComparedGroup[]
}
/** The result of a self-check → the pages of its categories. */
export const comparedCategories = defineStoredValue<ComparedCategory[]>('localNewList')

// Shop

const goodsPictures = defineStoredValue<string[]>('picture')
/** The page of a product → the page that enlarges the product's pictures. */
export const setImgsDetail = (pictures: string[]) => goodsPictures.set(pictures)
export const imgsDetail = () => goodsPictures.get() ?? []

/** What the user is about to order. */
export interface GoodsOrderInfos {
  type: (typeof CHECKOUT_SOURCE)[keyof typeof CHECKOUT_SOURCE]
  /** Ids with commas between: of specifications if the goods page stored them, of cart rows if the cart did. */
  skuIds: string
  /** Empty if the cart stored the record, because the server knows the quantities in the cart. */
  goodsNums: number | string
  /** These three are set if the user came to the product from a live room. */
  liveTrade?: 1
  liveReentry?: 1
  liveTradeContext?: LiveTrade
  /** Set if the user has no address at all. */
  addressPojo?: { name: ''; phone: ''; address: ''; addressId: number }
}
/** The page of a product or the cart → the page that confirms the order. */
export const checkout = defineStoredValue<GoodsOrderInfos>('GoodsOrderInfos')

/** The home page of the shop → its search page, which suggests these texts. */
export const popularSearches = defineStoredValue<string[]>('vagueSearchList')

// Payments

interface OrderToShow {
  orderNo: string
  orderId: number | string
  /** The order number of a course or an electronic ticket. */
  contentOrderNo: string
  method: Method
  queryType: QueryType
  businessId: number | string
  /** With these two the result page finds the ticket for a class. */
  ticketType: number | string
  activityId: number | string
  /** With these two it finds the training for which the user has booked a room and meals. */
  lodgingTicket: number | string
  lodgingProject: string
}
/** A page that sells something → the page that shows the result of the payment. */
export const orderToShow = defineStoredRecord<OrderToShow>({
  orderNo: 'payOrderNo',
  orderId: 'payOrderId',
  contentOrderNo: 'payCourseOrderId',
  method: 'payType',
  queryType: 'queryType',
  businessId: 'businessId',
  ticketType: 'payOrderType',
  activityId: 'payOrderActivityId',
  lodgingTicket: 'accMealTicketId',
  lodgingProject: 'accMealProjectKey',
})

/**
 * The payment for a ticket of a training, or for its lodging. The server has to confirm it before the next page opens.
 */
export interface TrainingPayment {
  ticketId: number | string
  orderCode?: string
  /** The kind of product, which the server needs to find the payment. */
  paymentBusinessType?: QueryType
  /** The route to open once the server has confirmed the payment. */
  nextUrl: string
  /** The payment is for the lodging, not for the ticket. */
  lodging?: boolean
  /** There was nothing to pay. */
  free?: boolean
  payType?: Method
}
/**
 * A page that sells tickets or lodging → the result page, which calls `finishTrainingPayment` in place of showing a
 * result.
 */
export const trainingPaymentToFinish = defineStoredValue<TrainingPayment>('trainingPaymentContext')

/** The page that pays with a bank card → the page that opened it. The value names no order. */
export const cardPaymentResult = defineStoredValue<'success' | 'error'>('fastPayStatus')

/** The paying page → the page that shows what was bought. */
export { setPaidFlag, takePaidFlag } from './paidFlags'

/**
 * The query of the page that sells a column from a poster, until the column is bought. This version of the app only
 * writes it. Other versions read it to open the page again after a failed payment.
 */
export const posterPageQuery = defineStoredValue<object>('newColumnPayObj')

/** The page that sells a team column → the result page, from which the user can try again. */
export const teamColumnToBuy = defineStoredValue<string>('payTeamColumnId')

// Tickets and classes

/** The page of an electronic ticket → the form for the person who will use the ticket. */
export const ticketToBuy = defineStoredValue<ElectronicTicketDetail>('ticketAdmin')

/** The form for invitations to a class → the page that draws the poster: the address of a file with the QR code. */
export const invitationQrCodeFile = defineStoredValue<string>('inviteQrcodeUrl')

/** The page of a student → the list of students, which marks the order of a student whose account has been deleted. */
export const deletedStudentOrderId = defineStoredValue<number>('logoutOrderId')

/** The list of a class's cadres → the form that changes the role of one of them. */
export const cadreToEdit = defineStoredValue<ClassMember>('studentList')
