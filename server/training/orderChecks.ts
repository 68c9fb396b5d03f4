/**
 * The checks of a new order for a training. Each function rejects the request if something is wrong, unless it says
 * otherwise.
 */

import {
  BUY_MESSAGE,
  IDENTITY_ERROR,
  PARTICIPANTS,
  TRAIN_TYPE,
  type ClientConfigField,
} from '../../src/apis/records/training'
import { rejectRequest, type Call } from '../core/endpoints'
import { findIdentity, isKnownUnderOtherName } from '../database/training/identities'
import { getPaidCents, getPriceForUser } from '../database/training/prices'
import { findOwnTicket, getActiveTickets, type TrainingTicket } from '../database/training/tickets'
import { getPriceOptions, type TicketItem, type Training } from '../database/training/trainings'
import { canAddCompanion, getBoughtItemIds, getBuyMessage, getCompanionPrice, getUpgrades } from './purchaseRules'

/** One of the people for whom an order is placed. The price is in cents. */
export type Participant = Pick<TrainingTicket, 'role' | 'name' | 'idCard' | 'phone' | 'price'>

/** Returns the price option or the exams that the user has chosen. */
export function readChosenItems({ db, fields, requireUser }: Call, training: Training): TicketItem[] {
  const { trainType, items = [] } = training
  if (!items.length) return []
  const chosenIds = (fields.ticketItemIds ?? '').split(',').filter(Boolean).map(Number)
  const chosenItems = items.filter(({ id }) => chosenIds.includes(id))
  if (!chosenItems.length) rejectRequest(trainType === TRAIN_TYPE.EXAM ? '请选择考试项目' : '请选择票价')
  const isBoughtAlready = getBoughtItemIds(db, requireUser().userId, training.id).some((id) => chosenIds.includes(id))
  if (isBoughtAlready) rejectRequest('请勿重复购买')
  return chosenItems
}

/** Checks that the user's earlier orders for the training allow the new order. */
export function assertMayBuy({ db, fields, requireUser }: Call, training: Training, items: TicketItem[]) {
  const { userId } = requireUser()
  const isUpgrade = Boolean(fields.upgradeFromOrderId)
  const isForAddedCompanion = Number(fields.type) === PARTICIPANTS.ADDED_COMPANION
  if (isUpgrade) {
    const isOwnOrder = findOwnTicket(db, userId, training.id)?.order.id === Number(fields.upgradeFromOrderId)
    const isMoreExpensive = getUpgrades(db, userId, training).some(({ id }) => id === items[0]?.id)
    if (!isOwnOrder || !isMoreExpensive) rejectRequest('当前门票不能升级')
  } else if (isForAddedCompanion) {
    if (!canAddCompanion(db, userId, training)) rejectRequest('当前不能添加同行人')
  } else {
    // A sold out training is reported later, with a code of its own.
    const message = getBuyMessage(db, userId, training)
    if (message !== BUY_MESSAGE.BUY && message !== BUY_MESSAGE.SOLD_OUT) rejectRequest('请勿重复购买')
  }
}

const REQUIRED_STATUS = 1

/** Checks that the user has filled in the required fields that the organizers have added to the form. */
export function assertFormFieldsComplete({ fields }: Call, { formFields = [] }: Training) {
  const sentFields = JSON.parse(fields.clientConfigs || '[]') as ClientConfigField[]
  const hasValue = (title: string) => Boolean(sentFields.find((field) => field.title === title)?.value)
  const missingField = formFields.find(({ title, status }) => status === REQUIRED_STATUS && !hasValue(title))
  if (missingField) rejectRequest(`${missingField.title}不能为空`)
}

/**
 * Returns the people for whom the order is placed. If the user upgrades to a more expensive ticket, `replacedTicket` is
 * the old one. What the user has paid for it is subtracted from the price.
 */
export function readParticipants(
  call: Call,
  training: Training,
  items: TicketItem[],
  replacedTicket?: TrainingTicket,
): Participant[] {
  const { db, fields, requireUser } = call
  const whoTakesPart = Number(fields.type)
  const includesBuyer = whoTakesPart !== PARTICIPANTS.ADDED_COMPANION
  const includesCompanion =
    whoTakesPart === PARTICIPANTS.BUYER_AND_COMPANION || whoTakesPart === PARTICIPANTS.ADDED_COMPANION
  const hasOptions = getPriceOptions(training).length > 0
  const unitPrice = getPriceForUser(db, requireUser().userId, hasOptions ? items[0] : training)

  const participants: Participant[] = []
  if (includesBuyer) {
    const price = unitPrice - (replacedTicket ? getPaidCents(replacedTicket) : 0)
    participants.push({ role: 'buyer', name: fields.name, idCard: fields.idCard, phone: fields.telephone, price })
  }
  if (includesCompanion) {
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

/** The app may have sent a participant without some of the details. */
function isComplete({ db, requireUser }: Call, { name, idCard, phone }: Partial<Participant>): boolean {
  if (!name || !idCard || !phone) return false
  // The server may know the user by another document, such as a passport.
  const isKnownNumber = idCard === findIdentity(db, requireUser().userId)?.idCard
  const isIdentityNumber = /^\d{17}[\dX]$/i.test(idCard)
  return (isIdentityNumber || isKnownNumber) && /^\d+$/.test(phone)
}

/** Returns one of `IDENTITY_ERROR` if this person can't take part. */
export function getIdentityError(
  { db, requireUser }: Call,
  training: Training,
  participant: Participant,
): number | undefined {
  const isBuyer = participant.role === 'buyer'
  if (isKnownUnderOtherName(db, participant)) {
    return isBuyer ? IDENTITY_ERROR.BUYER_MISMATCH : IDENTITY_ERROR.COMPANION_MISMATCH
  }
  const isUsed = getActiveTickets(db, training.id).some((ticket) => {
    // When users upgrade their ticket or take another exam, their identity number is on the earlier ticket as well.
    const isOwnEarlierTicket = ticket.order.userId === requireUser().userId && ticket.role === participant.role
    return ticket.idCard === participant.idCard && !isOwnEarlierTicket
  })
  if (!isUsed) return undefined
  return isBuyer ? IDENTITY_ERROR.BUYER_USED : IDENTITY_ERROR.COMPANION_USED
}
