import {
  APPLY_STATUS,
  COMPANION_OPTION,
  PAGE_WITH_DETAILS,
  TRAIN_TYPE,
  TRAINING_ERROR,
  type SummitPriceOption,
} from '../../src/apis/records/training'
import { defineEndpoints, rejectWithCode, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { formatChinaTime } from '../core/time'
import type { Database } from '../core/database'
import { assistants } from '../database/training/assistants'
import { findIdentity } from '../database/training/identities'
import { getSecondsToPay } from '../database/payment/timeToPay'
import {
  isAlumnus,
  findOwnTicket,
  getPaidCents,
  countTicketsLeft,
  getPrice,
  getUserTickets,
} from '../database/training/tickets'
import {
  getCoverUrl,
  getLodging,
  getPriceOptions,
  getTraining,
  getTrainings,
  type Item,
  type Prices,
  type Training,
} from '../database/training/trainings'
import { getLodgingFlags } from './lodgingOrders'
import {
  assertOnSale,
  getBoughtItemIds,
  getBuyMessage,
  getCompanionPrice,
  getUpgrades,
  hasStarted,
} from './purchaseRules'
import { getTicketNotes, getTrainingDetails, SIGN_UP_NOTE } from './texts'

const { EXAM, SUMMIT, SOJOURN, AI } = TRAIN_TYPE
/** The `paymentBusinessType` of AI courses. */
const AI_PAYMENT_TYPE = 22
/** `type` of a ticket whose page hides the price, the time and the place. */
const TYPE_WITHOUT_DETAILS = 2

/** The trainings, their tickets, and the form with which users sign up. `orders.endpoints.ts` accepts the orders. */

export default defineEndpoints({
  getTrainingCampList: ({ db, fields }) => {
    // The app asks either for the AI courses or for everything else.
    const wantsAi = Number(fields.typeId) === AI
    const matches = getTrainings(db).filter(({ trainType }) => (trainType === AI) === wantsAi)
    return {
      list: undefined,
      resultList: paginate(matches, fields.pageIndex, fields.pageSize).map((training) => ({
        id: training.id,
        title: training.title,
        listPageImg: getCoverUrl(training),
        applyStatus: getApplyStatus(db, training),
        enrolledCount: training.capacity - countTicketsLeft(db, training),
        totalCount: training.capacity,
      })),
    }
  },

  getTrainingTicketDetail: ({ db, fields, requireUser, origin }) => {
    const { userId } = requireUser()
    const training = getTraining(db, fields.trainingTicketId)
    const priceItems = getPriceOptions(training).map((option) => toPriceItem(db, training, option))
    const skus = priceItems.map(({ priceName, ticketCount, ...prices }) => ({
      ...prices,
      name: priceName,
      surplusCount: ticketCount,
    }))
    // The server sends the price options of summits in another format than those of all other trainings.
    const isSummit = training.trainType === SUMMIT
    return {
      trainType: training.trainType,
      type: training.isByInvitation ? TYPE_WITHOUT_DETAILS : PAGE_WITH_DETAILS,
      title: training.title,
      ticketImg: getCoverUrl(training),
      price: toYuan(training.price),
      address: training.address,
      surplusCount: countTicketsLeft(db, training),
      isCombatStudent: isAlumnus(db, userId),
      priceItem: isSummit ? priceItems : undefined,
      ticketList: isSummit ? undefined : skus,
      shareTitle: training.title,
      shareContent: '带着自己家里的问题来，跟老师把方法练到会。',
      shareImg: `/static/square/${training.pictureName}.png`,
      instructions: getTicketNotes(origin),
      ticketDetails: getTrainingDetails(training, origin),
      startTime: formatChinaTime(training.startsAt),
      endTime: formatChinaTime(training.endsAt),
      applyTime: training.saleStartsAt,
      supportAccMeal: training.lodging ? 1 : 0,
      paymentBusinessType: getPaymentType(training),
      ...getLodgingFlags(db, userId, training),
    }
  },

  getTrainingTicketUserStatus: ({ db, fields, requireUser }) => {
    const { userId } = requireUser()
    const training = getTraining(db, fields.trainingTicketId)
    const ticket = findOwnTicket(db, userId, training.id)
    const upgrades = getUpgrades(db, userId, training)
    const [unpaidTicket] = getUserTickets(db, userId, training.id, 'unpaid')
    return {
      buyMessage: getBuyMessage(db, userId, training),
      hasPaidTicket: Boolean(ticket),
      ticketNo: ticket?.ticketNo,
      canUpgrade: upgrades.length > 0,
      upgradeableItems: upgrades.map((option) => toPriceItem(db, training, option)),
      currentOrderId: ticket?.order.id,
      currentOrderPrice: ticket && toYuan(getPaidCents(ticket)),
      surplusTime: getSecondsToPay(db, unpaidTicket?.order),
      ...getLodgingFlags(db, userId, training),
    }
  },

  /** Rejects the call if the user can't buy a ticket any more. */
  buyTicketCheck: ({ db, fields }) => {
    const training = getTraining(db, fields.trainingTicketId)
    assertOnSale(db, training, fields.recommendId)
    const option = getPriceOptions(training).find(({ id }) => id === Number(fields.ticketItemIds))
    if (countTicketsLeft(db, training, option) <= 0) rejectWithCode(TRAINING_ERROR.SOLD_OUT, '门票已售罄')
  },

  /** What the sign-up form shows. */
  getBuyTicketExplain: ({ db, fields, requireUser }) => {
    const { userId, telephone } = requireUser()
    const training = getTraining(db, fields.trainingTicketId)
    const identity = findIdentity(db, userId)
    const boughtIds = getBoughtItemIds(db, userId, training.id)
    const buyerPrice = getPrice(db, userId, training)
    const hasCompanion = fields.withColleagues === 'true'
    const companionPrice = hasCompanion ? getCompanionPrice(db, training, buyerPrice, fields) : undefined
    const hasItemsInForm = training.trainType === EXAM || training.trainType === SUMMIT
    return {
      type: training.trainType,
      telephone,
      realName: identity?.name,
      idCard: identity?.idCard,
      saleType: getSaleType(training),
      ...toPriceFields(training),
      isCombatStudent: isAlumnus(db, userId),
      examItems: hasItemsInForm
        ? training.items?.map((item) => ({
            id: item.id,
            itemName: item.name,
            surplusCount: countTicketsLeft(db, training, item),
            isPurchased: boughtIds.includes(item.id),
            ...toPriceFields(item),
          }))
        : undefined,
      clientConfigs: training.formFields?.map((field) => ({ value: undefined, desc: undefined, ...field })),
      buyInstruction: SIGN_UP_NOTE,
      buyImg: getCoverUrl(training),
      paymentBusinessType: getPaymentType(training),
      hasAccMealConfig: Boolean(getLodging(training)),
      individualQuoteRequired: training.hasIndividualPrice,
      totalPrice: toYuan(buyerPrice + (companionPrice ?? 0)),
      colleaguesPrice: toYuan(companionPrice),
    }
  },

  /** The assistants from whom a buyer can choose. */
  getProfessorList: ({ fields: { searchKey = '', professorType, pageNumber, pageSize } }) => {
    const type = Number(professorType)
    const matches = assistants.filter(({ name, types }) => name.includes(searchKey) && (!type || types.includes(type)))
    return paginate(matches, pageNumber, pageSize).map(({ id, name, headImg }) => ({ id, name, headImg }))
  },
})

function getApplyStatus(db: Database, training: Training): number {
  if (training.saleStartsAt > db.now()) return APPLY_STATUS.NOT_STARTED
  const isOnSale = countTicketsLeft(db, training) > 0 && !hasStarted(db, training)
  return isOnSale ? APPLY_STATUS.ON_SALE : APPLY_STATUS.SOLD_OUT
}

/** `saleType` of a ticket whose buyer has nothing to choose. */
const NO_SALE_TYPE = 0

function getSaleType({ allowsCompanion, trainType }: Training): number {
  if (allowsCompanion) return COMPANION_OPTION.ALLOWED
  return trainType === SOJOURN ? COMPANION_OPTION.NOT_ALLOWED : NO_SALE_TYPE
}

/** For other trainings, the app knows the type of the payment. */
const getPaymentType = ({ trainType }: Training) => (trainType === AI ? AI_PAYMENT_TYPE : undefined)

const toPriceItem = (db: Database, training: Training, option: Item): Complete<SummitPriceOption> => ({
  id: option.id,
  priceName: option.name,
  ticketCount: countTicketsLeft(db, training, option),
  ...toPriceFields(option),
})

const toPriceFields = ({ price, alumniPrice, listPrice }: Prices) => ({
  price: toYuan(price),
  combatPrice: toYuan(alumniPrice),
  scribingPrice: toYuan(listPrice),
})

const toYuan = (cents: number | undefined) => (cents === undefined ? undefined : cents / 100)
