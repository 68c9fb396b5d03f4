/**
 * Reads and checks the request for a new order for a training. The functions named `read…` and `assert…` reject the
 * request if something is wrong.
 */

import { BUY_MESSAGE, TRAIN_TYPE } from '../../src/apis/records/training'
import { IDENTITY_ERROR, PARTICIPANT_MODE, type ClientConfigField } from '../../src/apis/records/trainingOrders'
import type { CodeOf } from '../../src/utils/codes'
import { throwRejection, type Call } from '../core/endpoints'
import { parseIds } from '../core/lists'
import { findIdentity, isKnownUnderOtherName } from '../database/training/identities'
import { getPaidCents, getPriceForUser } from '../database/training/prices'
import { findValidBuyerTicket, getActiveTickets, type TrainingTicket } from '../database/training/tickets'
import { getPriceOptions, type TicketItem, type Training } from '../database/training/trainings'
import { canAddCompanion, getBoughtItemIds, getBuyMessage, getCompanionPrice, getUpgrades } from './purchaseRules'

/** One of the people for whom an order is placed. The price is in cents. */
export type Participant = Pick<TrainingTicket, 'role' | 'name' | 'idCard' | 'phone' | 'price'>

/** Whether the user exchanges a ticket for a more expensive one. */
export const isUpgrade = ({ fields }: Call) => Boolean(fields.upgradeFromOrderId)

/** Whether the order is only for a companion, who joins a buyer with a ticket. */
export const isForAddedCompanion = ({ fields }: Call) => Number(fields.type) === PARTICIPANT_MODE.ADDED_COMPANION

/** Returns the price option or the exams that the user has chosen. */
export function readChosenItems({ db, fields, requireUser }: Call, training: Training): TicketItem[] {
  const { trainType, items = [] } = training
  if (!items.length) return []
  const chosenIds = parseIds(fields.ticketItemIds)
  const chosenItems = items.filter(({ id }) => chosenIds.includes(id))
  if (!chosenItems.length) throwRejection(trainType === TRAIN_TYPE.EXAM ? '请选择考试项目' : '请选择票价')
  const isBoughtAlready = getBoughtItemIds(db, requireUser().userId, training.id).some((id) => chosenIds.includes(id))
  if (isBoughtAlready) throwRejection('请勿重复购买')
  return chosenItems
}

/** Checks that the user's earlier orders for the training allow the new order. */
export function assertMayBuy(call: Call, training: Training, items: TicketItem[]) {
  const { db, fields, requireUser } = call
  const { userId } = requireUser()
  if (isUpgrade(call)) {
    const isOwnOrder = findValidBuyerTicket(db, userId, training.id)?.order.id === Number(fields.upgradeFromOrderId)
    const isMoreExpensive = getUpgrades(db, userId, training).some(({ id }) => id === items[0]?.id)
    if (!isOwnOrder || !isMoreExpensive) throwRejection('当前门票不能升级')
  } else if (isForAddedCompanion(call)) {
    if (!canAddCompanion(db, userId, training)) throwRejection('当前不能添加同行人')
  } else {
    // A sold out training is reported later, with a code of its own.
    const message = getBuyMessage(db, userId, training)
    if (message !== BUY_MESSAGE.BUY && message !== BUY_MESSAGE.SOLD_OUT) throwRejection('请勿重复购买')
  }
}

/** The `status` of a form field that the user has to fill in. */
const REQUIRED_STATUS = 1

/** Checks that the user has filled in the required fields that the organizers have added to the form. */
export function assertFormFieldsComplete({ fields }: Call, { formFields = [] }: Training) {
  const sentFields = JSON.parse(fields.clientConfigs || '[]') as ClientConfigField[]
  const hasValue = (title: string) => Boolean(sentFields.find((field) => field.title === title)?.value)
  const missingField = formFields.find(({ title, status }) => status === REQUIRED_STATUS && !hasValue(title))
  if (missingField) throwRejection(`${missingField.title}不能为空`)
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
  const isCompanionAdded = isForAddedCompanion(call)
  const includesCompanion = isCompanionAdded || Number(fields.type) === PARTICIPANT_MODE.BUYER_AND_COMPANION
  // A price option has a price of its own. Exams don't change the price of the ticket.
  const hasPriceOption = getPriceOptions(training).length > 0
  const unitPrice = getPriceForUser(db, requireUser().userId, hasPriceOption ? items[0] : training)

  const participants: Participant[] = []
  if (!isCompanionAdded) {
    participants.push({
      role: 'buyer',
      name: fields.name,
      idCard: toUpperCase(fields.idCard),
      phone: fields.telephone,
      price: unitPrice - (replacedTicket ? getPaidCents(replacedTicket) : 0),
    })
  }
  if (includesCompanion) {
    if (!training.allowsCompanion) throwRejection('该活动不能添加同行人')
    participants.push({
      role: 'companion',
      name: fields.colleaguesName,
      idCard: toUpperCase(fields.colleaguesIdCard),
      phone: fields.colleaguesTelephone,
      price: getCompanionPrice(db, training, unitPrice, fields),
    })
  }
  if (!participants.every((participant) => hasValidDetails(call, participant))) throwRejection('请完整填写报名信息')
  return participants
}

/**
 * Returns an identity number with a capital X, because users may end it with an x in either case. If the app hasn't
 * sent the field, returns an empty string.
 */
const toUpperCase = (idCard = '') => idCard.toUpperCase()

/** Whether the participant has a name, an identity number and a phone number. The app may not have sent all of them. */
function hasValidDetails({ db, requireUser }: Call, { name, idCard, phone }: Partial<Participant>): boolean {
  if (!name || !idCard || !phone) return false
  // The server may know the user by another document, such as a passport.
  const isKnownNumber = idCard === findIdentity(db, requireUser().userId)?.idCard
  const isIdentityNumber = /^\d{17}[\dX]$/.test(idCard)
  return (isIdentityNumber || isKnownNumber) && /^\d+$/.test(phone)
}

/** Returns an error if one of these people can't take part. */
export function findIdentityError(
  call: Call,
  training: Training,
  participants: Participant[],
): CodeOf<typeof IDENTITY_ERROR> | undefined {
  const errors = participants.map((participant) => getIdentityError(call, training, participant))
  return errors.find((error) => error !== undefined)
}

function getIdentityError({ db, requireUser }: Call, training: Training, participant: Participant): number | undefined {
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
