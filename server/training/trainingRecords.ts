/** The records of trainings, as the app receives them. */

import {
  APPLY_STATUS,
  PAGE_WITH_DETAILS,
  TRAIN_TYPE,
  type SummitPriceOption,
  type TrainingCampListItem,
  type TicketPriceOption,
  type TrainingTicketDetail,
  type TrainingTicketUserStatus,
} from '../../src/apis/records/training'
import { COMPANION_OPTION, type TrainingBuyExplain } from '../../src/apis/records/trainingOrders'
import type { Database } from '../core/database'
import type { Call, Complete } from '../core/endpoints'
import { formatChinaTime } from '../core/time'
import { toYuan } from '../database/payment/orders'
import { getSecondsToPay } from '../database/payment/timeToPay'
import { findIdentity } from '../database/training/identities'
import { getPaidCents, getPriceForUser, isAlumnus } from '../database/training/prices'
import { countTicketsLeft, findValidBuyerTicket, getUserTickets } from '../database/training/tickets'
import {
  getCoverUrl,
  getLodging,
  getPriceOptions,
  type Prices,
  type TicketItem,
  type Training,
} from '../database/training/trainings'
import { getLodgingFlags } from './lodgingOrders'
import { getBoughtItemIds, getBuyMessage, getCompanionPrice, getUpgrades, hasStarted } from './purchaseRules'
import { getSignUpNotes, getTicketNotes, getTrainingDescription } from './texts'

/** The `type` of a ticket whose page hides the price, the time and the place. The others have `PAGE_WITH_DETAILS`. */
const PAGE_WITHOUT_DETAILS = 2

/** The `saleType` of a ticket whose buyer has nothing to choose. The others have a `COMPANION_OPTION`. */
const NO_COMPANION_OPTION = 0

/** The `paymentBusinessType` of AI courses. */
const AI_PAYMENT_TYPE = 22

/** A training in the list of trainings. */
export const toListItem = (db: Database, training: Training): Complete<TrainingCampListItem> => ({
  id: training.id,
  title: training.title,
  listPageImg: getCoverUrl(training),
  applyStatus: getApplyStatus(db, training),
  enrolledCount: training.capacity - countTicketsLeft(db, training),
  totalCount: training.capacity,
})

/**
 * Returns whether tickets are on sale. `SOLD_OUT` also covers trainings that have started, because the API has no
 * status for them.
 */
function getApplyStatus(db: Database, training: Training): number {
  if (training.saleStartsAt > db.now()) return APPLY_STATUS.NOT_STARTED
  const isOnSale = countTicketsLeft(db, training) > 0 && !hasStarted(db, training)
  return isOnSale ? APPLY_STATUS.ON_SALE : APPLY_STATUS.SOLD_OUT
}

/** The ticket itself. What the user has bought of it is in `toUserStatus`. */
export function toTicketDetail({ db, requireUser, origin }: Call, training: Training): Complete<TrainingTicketDetail> {
  const { userId } = requireUser()
  const options = getPriceOptions(training)
  // The API has one format for the price options of summits, and another for those of all other trainings.
  const isSummit = training.trainType === TRAIN_TYPE.SUMMIT
  return {
    trainType: training.trainType,
    type: training.isByInvitation ? PAGE_WITHOUT_DETAILS : PAGE_WITH_DETAILS,
    title: training.title,
    ticketImg: getCoverUrl(training),
    price: toYuan(training.price),
    address: training.address,
    surplusCount: countTicketsLeft(db, training),
    isCombatStudent: isAlumnus(db, userId),
    priceItem: isSummit ? options.map((option) => toSummitOption(db, training, option)) : undefined,
    ticketList: isSummit ? undefined : options.map((option) => toSku(db, training, option)),
    shareTitle: training.title,
    shareContent: '带着自己家里的问题来，跟老师把方法练到会。',
    shareImg: `/static/square/${training.pictureName}.png`,
    instructions: getTicketNotes(origin),
    ticketDetails: getTrainingDescription(training, origin),
    startTime: formatChinaTime(training.startsAt),
    endTime: formatChinaTime(training.endsAt),
    applyTime: training.saleStartsAt, // Sent in seconds, and not as a text like the times above.
    // 1 for any lodging. `hasAccMealConfig`, from `getLodgingFlags`, is only true if users can order it in the app.
    supportAccMeal: training.lodging ? 1 : 0,
    paymentBusinessType: getPaymentType(training),
    ...getLodgingFlags(db, userId, training),
  }
}

/** What the user has bought of a ticket, and may buy. */
export function toUserStatus({ db, requireUser }: Call, training: Training): Complete<TrainingTicketUserStatus> {
  const { userId } = requireUser()
  const ticket = findValidBuyerTicket(db, userId, training.id)
  const upgrades = getUpgrades(db, userId, training)
  const [unpaidTicket] = getUserTickets(db, userId, training.id, 'unpaid')
  return {
    buyMessage: getBuyMessage(db, userId, training),
    hasPaidTicket: Boolean(ticket),
    ticketNo: ticket?.ticketNo,
    canUpgrade: upgrades.length > 0,
    upgradeableItems: upgrades.map((option) => toSummitOption(db, training, option)),
    currentOrderId: ticket?.order.id,
    currentOrderPrice: ticket && toYuan(getPaidCents(ticket)),
    surplusTime: getSecondsToPay(db, unpaidTicket?.order),
    ...getLodgingFlags(db, userId, training),
  }
}

/** What the sign-up form shows. */
export function toSignUpForm(
  { db, fields, requireUser, origin }: Call,
  training: Training,
): Complete<TrainingBuyExplain> {
  const { userId, telephone } = requireUser()
  const identity = findIdentity(db, userId)
  const boughtIds = getBoughtItemIds(db, userId, training.id)
  const buyerPrice = getPriceForUser(db, userId, training)
  const hasCompanion = fields.withColleagues === 'true'
  const companionPrice = hasCompanion ? getCompanionPrice(db, training, buyerPrice, fields) : undefined
  // The exams, or the price options of a summit. The API doesn't send the options of other trainings with the form.
  const hasItemsInForm = training.trainType === TRAIN_TYPE.EXAM || training.trainType === TRAIN_TYPE.SUMMIT
  const formItems = hasItemsInForm ? training.items : undefined
  return {
    type: training.trainType,
    telephone,
    realName: identity?.name,
    idCard: identity?.idCard,
    saleType: getSaleType(training),
    ...toPriceFields(training),
    isCombatStudent: isAlumnus(db, userId),
    examItems: formItems?.map((item) => ({
      id: item.id,
      itemName: item.name,
      surplusCount: countTicketsLeft(db, training, item),
      isPurchased: boughtIds.includes(item.id),
      ...toPriceFields(item),
    })),
    // `Complete` requires all fields, and the seed data leaves these two out.
    clientConfigs: training.formFields?.map((field) => ({ value: undefined, desc: undefined, ...field })),
    buyInstruction: getSignUpNotes(origin),
    buyImg: getCoverUrl(training),
    paymentBusinessType: getPaymentType(training),
    hasAccMealConfig: Boolean(getLodging(training)),
    individualQuoteRequired: training.hasIndividualPrice,
    totalPrice: toYuan(buyerPrice + (companionPrice ?? 0)),
    colleaguesPrice: toYuan(companionPrice),
  }
}

function getSaleType({ allowsCompanion, trainType }: Training): number {
  if (allowsCompanion) return COMPANION_OPTION.ALLOWED
  return trainType === TRAIN_TYPE.SOJOURN ? COMPANION_OPTION.NOT_ALLOWED : NO_COMPANION_OPTION
}

/** Returns the payment type of AI courses. For all other trainings, the app derives it from the `trainType`. */
const getPaymentType = ({ trainType }: Training) => (trainType === TRAIN_TYPE.AI ? AI_PAYMENT_TYPE : undefined)

/** Converts a price option to the format for summits, which the upgrades of all trainings have, too. */
const toSummitOption = (db: Database, training: Training, option: TicketItem): Complete<SummitPriceOption> => ({
  id: option.id,
  priceName: option.name,
  ticketCount: countTicketsLeft(db, training, option),
  ...toPriceFields(option),
})

const toSku = (db: Database, training: Training, option: TicketItem): Complete<TicketPriceOption> => ({
  id: option.id,
  name: option.name,
  surplusCount: countTicketsLeft(db, training, option),
  ...toPriceFields(option),
})

const toPriceFields = ({ price, alumniPrice, listPrice }: Prices) => ({
  price: toYuan(price),
  combatPrice: toYuan(alumniPrice),
  scribingPrice: toYuan(listPrice),
})
