import {
  BUY_MESSAGE,
  IDENTITY_ERROR,
  PARTICIPANTS,
  TRAIN_TYPE,
  type ClientConfigField,
} from '../../src/apis/records/training'
import { rejectRequest, type Call } from '../core/endpoints'
import { findIdentity, hasOtherName } from '../database/training/identities'
import {
  findOwnTicket,
  getActiveTickets,
  getPaidCents,
  getPrice,
  type TrainingTicket,
} from '../database/training/tickets'
import { getPriceOptions, type Item, type Training } from '../database/training/trainings'
import { canAddCompanion, getBoughtItemIds, getBuyMessage, getCompanionPrice, getUpgrades } from './purchaseRules'

/**
 * The checks of a new order for a training. Each function rejects the request if something is wrong, unless it says
 * otherwise.
 */

/** One of the people for whom an order is placed. The price is in cents. */
export type Participant = Pick<TrainingTicket, 'role' | 'name' | 'idCard' | 'phone' | 'price'>

/** Returns the price option or the exams that the user has chosen. */
export function readChosenItems({ db, fields, requireUser }: Call, training: Training): Item[] {
  const { trainType, items = [] } = training
  if (!items.length) return []
  const chosenIds = (fields.ticketItemIds ?? '').split(',').map(Number)
  const chosenItems = items.filter(({ id }) => chosenIds.includes(id))
  if (!chosenItems.length) rejectRequest(trainType === TRAIN_TYPE.EXAM ? '请选择考试项目' : '请选择票价')
  const isBoughtAlready = getBoughtItemIds(db, requireUser().userId, training.id).some((id) => chosenIds.includes(id))
  if (isBoughtAlready) rejectRequest('请勿重复购买')
  return chosenItems
}

/** Checks that the user's earlier orders for the training allow the new order. */
export function assertMayBuy({ db, fields, requireUser }: Call, training: Training, items: Item[]) {
  const { userId } = requireUser()
  if (fields.upgradeFromOrderId) {
    const isOwnOrder = findOwnTicket(db, userId, training.id)?.order.id === Number(fields.upgradeFromOrderId)
    const isUpgrade = getUpgrades(db, userId, training).includes(items[0])
    if (!isOwnOrder || !isUpgrade) rejectRequest('当前门票不能升级')
  } else if (Number(fields.type) === PARTICIPANTS.ADDED_COMPANION) {
    if (!canAddCompanion(db, userId, training)) rejectRequest('当前不能添加同行人')
  } else {
    // A sold out training is reported later, with a code of its own.
    const message = getBuyMessage(db, userId, training)
    if (message !== BUY_MESSAGE.BUY && message !== BUY_MESSAGE.SOLD_OUT) rejectRequest('请勿重复购买')
  }
}

/** Checks that the user has filled in each field that the organizers have added to the form. */
export function assertFormFieldsComplete({ fields }: Call, { formFields = [] }: Training) {
  const sentFields = JSON.parse(fields.clientConfigs || '[]') as ClientConfigField[]
  const hasValue = (title: string) => Boolean(sentFields.find((field) => field.title === title)?.value)
  const missingField = formFields.find(({ title, status }) => status === 1 && !hasValue(title))
  if (missingField) rejectRequest(`${missingField.title}不能为空`)
}

/**
 * Returns the people for whom the order is placed. `replacedTicket` is the user's old ticket if the user upgrades to a
 * more expensive one.
 */
export function readParticipants(
  call: Call,
  training: Training,
  items: Item[],
  replacedTicket?: TrainingTicket,
): Participant[] {
  const { db, fields, requireUser } = call
  const selection = Number(fields.type)
  const hasOptions = getPriceOptions(training).length > 0
  const unitPrice = getPrice(db, requireUser().userId, hasOptions ? items[0] : training)

  const participants: Participant[] = []
  if (selection !== PARTICIPANTS.ADDED_COMPANION) {
    const price = unitPrice - (replacedTicket ? getPaidCents(replacedTicket) : 0)
    participants.push({ role: 'buyer', name: fields.name, idCard: fields.idCard, phone: fields.telephone, price })
  }
  if (selection === PARTICIPANTS.BUYER_AND_COMPANION || selection === PARTICIPANTS.ADDED_COMPANION) {
    if (!training.allowsCompanion) rejectRequest('该活动不能添加同行人')
    participants.push({
      role: 'companion',
      name: fields.colleaguesName,
      idCard: fields.colleaguesIdCard,
      phone: fields.colleaguesTelephone,
      price: getCompanionPrice(db, training, unitPrice, fields),
    })
  }
  if (!participants.every((participant) => isComplete(call, participant))) rejectRequest('请完整填写报名信息')
  return participants.map((participant) => ({ ...participant, idCard: participant.idCard.toUpperCase() }))
}

function isComplete({ db, requireUser }: Call, { name, idCard, phone }: Participant): boolean {
  // The server may know the user by another document, such as a passport.
  const isKnownNumber = idCard === findIdentity(db, requireUser().userId)?.idCard
  const isIdentityNumber = /^\d{17}[\dX]$/i.test(idCard)
  return Boolean(name) && (isIdentityNumber || isKnownNumber) && /^\d+$/.test(phone)
}

/** Returns one of `IDENTITY_ERROR` if this person can't take part. */
export function getIdentityError(
  { db, requireUser }: Call,
  training: Training,
  participant: Participant,
): number | undefined {
  const isBuyer = participant.role === 'buyer'
  if (hasOtherName(db, participant)) {
    return isBuyer ? IDENTITY_ERROR.BUYER_MISMATCH : IDENTITY_ERROR.COMPANION_MISMATCH
  }
  const isUsed = getActiveTickets(db, training.id).some(({ idCard, order, role }) => {
    // When users upgrade their ticket or take another exam, their identity number is on the earlier ticket as well.
    const isSamePerson = order.userId === requireUser().userId && role === participant.role
    return idCard === participant.idCard && !isSamePerson
  })
  if (!isUsed) return undefined
  return isBuyer ? IDENTITY_ERROR.BUYER_USED : IDENTITY_ERROR.COMPANION_USED
}
