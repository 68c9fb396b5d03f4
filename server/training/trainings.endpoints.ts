import {
  APPLY_STATUS,
  SALE_TYPE,
  SHOWN_IN_FULL,
  TRAINING_KIND,
  TRAINING_REFUSAL,
  type PriceItem,
} from '../../src/apis/records/training'
import { family, pageOf, refuse, type Said } from '../core/family'
import { chinaTime } from '../core/time'
import type { World } from '../core/world'
import { assistants } from '../world/training/assistants'
import { identityOf } from '../world/training/identities'
import { lodgingFlags } from './lodging'
import { buyMessageFor, companionPrice, examsTaken, isOver, needSale, upgradesFor } from './standing'
import { SIGN_UP_NOTE, details, notes } from './texts'
import { isAlumnus, ownTicket, paidFor, placesLeft, priceFor, secondsToPay, ticketsOf } from '../world/training/tickets'
import {
  coverOf,
  lodgingOf,
  optionsOf,
  trainingOf,
  trainings,
  type Item,
  type Prices,
  type Training,
} from '../world/training/trainings'

const { EXAM, SUMMIT, SOJOURN, AI } = TRAINING_KIND
/** The kinds whose form says what there is to choose. */
const LISTS_ITEMS: number[] = [EXAM, SUMMIT]
const AI_PAYMENTS = 22
const SHOWN_IN_PART = 2

const amount = (cents: number | undefined) => (cents === undefined ? undefined : cents / 100)
const pricesOf = ({ price, alumniPrice, listPrice }: Prices) => ({
  price: amount(price),
  combatPrice: amount(alumniPrice),
  scribingPrice: amount(listPrice),
})
const priceItem = (world: World, training: Training, item: Item): Said<PriceItem> => ({
  id: item.id,
  priceName: item.name,
  ticketCount: placesLeft(world, training, item),
  ...pricesOf(item),
})
const businessOf = ({ kind }: Training) => (kind === AI ? AI_PAYMENTS : undefined)

function applyStatusOf(world: World, training: Training) {
  if (training.saleStarts > world.now()) return APPLY_STATUS.TO_COME
  return placesLeft(world, training) && !isOver(world, training) ? APPLY_STATUS.ON_SALE : APPLY_STATUS.SOLD_OUT
}

export default family({
  // Whatever isn't an AI course belongs to the camps.
  getTrainingCampList: ({ world, fields }) => {
    const listed = trainings(world).filter(({ kind }) => (kind === AI) === (Number(fields.typeId) === AI))
    return {
      list: undefined,
      resultList: pageOf(listed, fields.pageIndex, fields.pageSize).map((training) => ({
        id: training.id,
        title: training.title,
        listPageImg: coverOf(training),
        applyStatus: applyStatusOf(world, training),
        enrolledCount: training.places - placesLeft(world, training),
        totalCount: training.places,
      })),
    }
  },

  getTrainingTicketDetail: ({ world, fields, me, origin }) => {
    const { userId } = me()
    const training = trainingOf(world, fields.trainingTicketId)
    const options = optionsOf(training).map((item) => priceItem(world, training, item))
    const skus = options.map(({ priceName, ticketCount, ...rest }) => ({
      ...rest,
      name: priceName,
      surplusCount: ticketCount,
    }))
    return {
      trainType: training.kind,
      type: training.byInvitation ? SHOWN_IN_PART : SHOWN_IN_FULL,
      title: training.title,
      ticketImg: coverOf(training),
      price: amount(training.price),
      address: training.address,
      surplusCount: placesLeft(world, training),
      isCombatStudent: isAlumnus(world, userId),
      priceItem: training.kind === SUMMIT ? options : undefined,
      ticketList: training.kind === SUMMIT ? undefined : skus,
      shareTitle: training.title,
      shareContent: '带着自己家里的问题来，跟老师把方法练到会。',
      shareImg: `/static/square/${training.art}.png`,
      instructions: notes(origin),
      ticketDetails: details(training, origin),
      startTime: chinaTime(training.starts),
      endTime: chinaTime(training.ends),
      applyTime: training.saleStarts,
      supportAccMeal: training.lodging ? 1 : 0,
      paymentBusinessType: businessOf(training),
      ...lodgingFlags(world, userId, training),
    }
  },

  getTrainingTicketUserStatus: ({ world, fields, me }) => {
    const { userId } = me()
    const training = trainingOf(world, fields.trainingTicketId)
    const own = ownTicket(world, userId, training.id)
    const upgrades = upgradesFor(world, userId, training)
    return {
      buyMessage: buyMessageFor(world, userId, training),
      hasPaidTicket: Boolean(own),
      ticketNo: own?.no,
      canUpgrade: upgrades.length > 0,
      upgradeableItems: upgrades.map((item) => priceItem(world, training, item)),
      currentOrderId: own?.order.id,
      currentOrderPrice: own && amount(paidFor(own)),
      surplusTime: secondsToPay(world, ticketsOf(world, userId, training.id, 'unpaid')[0]?.order),
      ...lodgingFlags(world, userId, training),
    }
  },

  buyTicketCheck: ({ world, fields }) => {
    const training = trainingOf(world, fields.trainingTicketId)
    needSale(world, training, fields.recommendId)
    const option = optionsOf(training).find(({ id }) => id === Number(fields.ticketItemIds))
    if (placesLeft(world, training, option) <= 0) refuse(TRAINING_REFUSAL.SOLD_OUT, '门票已售罄')
  },

  getBuyTicketExplain: ({ world, fields, me }) => {
    const { userId, telephone } = me()
    const training = trainingOf(world, fields.trainingTicketId)
    const identity = identityOf(world, userId)
    const taken = examsTaken(world, userId, training)
    const own = priceFor(world, userId, training)
    const companion = fields.withColleagues === 'true' ? companionPrice(world, training, own, fields) : undefined
    return {
      type: training.kind,
      telephone,
      realName: identity?.name,
      idCard: identity?.idCard,
      saleType: training.companions ? SALE_TYPE.WITH_COMPANION : training.kind === SOJOURN ? SALE_TYPE.SINGLE : 0,
      ...pricesOf(training),
      isCombatStudent: isAlumnus(world, userId),
      examItems: LISTS_ITEMS.includes(training.kind)
        ? training.items?.map((item) => ({
            id: item.id,
            itemName: item.name,
            surplusCount: placesLeft(world, training, item),
            isPurchased: taken.includes(item.id),
            ...pricesOf(item),
          }))
        : undefined,
      clientConfigs: training.fields?.map((field) => ({ value: undefined, desc: undefined, ...field })),
      buyInstruction: SIGN_UP_NOTE,
      buyImg: coverOf(training),
      paymentBusinessType: businessOf(training),
      hasAccMealConfig: Boolean(lodgingOf(training)),
      individualQuoteRequired: training.quoted,
      totalPrice: amount(own + (companion ?? 0)),
      colleaguesPrice: amount(companion),
    }
  },

  getProfessorList: ({ fields: { searchKey = '', professorType, pageNumber, pageSize } }) => {
    const type = Number(professorType)
    const found = assistants.filter(({ name, types }) => name.includes(searchKey) && (!type || types.includes(type)))
    return pageOf(found, pageNumber, pageSize).map(({ id, name, headImg }) => ({ id, name, headImg }))
  },
})
