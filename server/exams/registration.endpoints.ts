/** The mock server's side of the form with which users register for an exam, and the order that it creates. */

import { EXAM_KIND, EXAM_STATE, ORDER_OUTCOME } from '../../src/apis/records/exams'
import type { ClientConfigField } from '../../src/apis/records/trainingOrders'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { MINUTE } from '../core/time'
import { addRole } from '../database/account/roles'
import { EXAM_ORDER_KIND, getRegistration, type Registration } from '../database/exams/candidateRecord'
import { FIELD_STATUS, ONLINE_EXAM, requireExam, type Exam } from '../database/exams/exams'
import { findUnpaidExamOrder, getBoughtItemIds, getExamOrders, MINUTES_TO_PAY } from '../database/exams/registrations'
import { findValidVoucher } from '../database/exams/vouchers'
import { closeOrder, onOrderPaid, parseCents, placeOrder, toYuan, type Order } from '../database/payment/orders'
import { findIdentity, isKnownUnderOtherName, storeIdentityOnPayment } from '../database/training/identities'
import { parseRecordList } from './parseRecordList'

/** Fields about the user's background that only the form for the online exam has. They are sent as a list. */
const BACKGROUND_FIELDS = [
  'nation',
  'nativePlace',
  'formalEducation',
  'graduatedSchool',
  'major',
  'position',
  'postalCode',
]

// Both of these calls define what the server does when an order is paid.
storeIdentityOnPayment(EXAM_ORDER_KIND, getRegistration)
onOrderPaid(EXAM_ORDER_KIND, ({ db, order }) => {
  const { voucher } = getRegistration(order)
  if (voucher) voucher.isUsed = true // The order refers to the same object as the user's list of vouchers.
  // This role shows the online exam on the user's profile tab.
  if (order.productId === ONLINE_EXAM.id) addRole(db, order.userId, 'examCandidate')
})

/** Rejects the request if a required field of the form is empty. */
function assertFormIsComplete({ fields }: Call, exam: Exam) {
  const commonValues = [fields.name, fields.idNumber, fields.address, fields.defaultContactInfo]
  const requiredValues = [...commonValues, ...getConfiguredValues(fields.clientSetting, exam)]
  if (exam.kind === EXAM_KIND.ONLINE) {
    const { workUnit: employer } = fields
    requiredValues.push(employer, ...getBackgroundValues(fields.extendFieldList))
  }
  if (!requiredValues.every(Boolean)) return throwRejection('报名信息不完整')
}

/** Returns the values of the fields that staff have set up for this exam, or `undefined` for missing ones. */
function getConfiguredValues(clientSetting: string | undefined, exam: Exam) {
  const sentFields = parseRecordList<ClientConfigField>(clientSetting)
  return exam.configuredFields
    .filter(({ status }) => status === FIELD_STATUS.IN_USE)
    .map(({ title }) => sentFields.find((field) => field.title === title)?.value)
}

function getBackgroundValues(extendFieldList: string | undefined) {
  const sentFields = parseRecordList<{ field: string; value?: string }>(extendFieldList)
  return BACKGROUND_FIELDS.map((key) => sentFields.find(({ field }) => field === key)?.value)
}

/** Returns the items for which the user registers. Rejects the request if the user has already bought one of them. */
function getRequestedItems({ db, requireUser, fields }: Call, exam: Exam) {
  const sentIds = (fields.itemIds ?? '').split(',').map(Number)
  const itemIds = [...new Set(sentIds)] // Nobody pays for an item twice.
  const boughtIds = getBoughtItemIds(db, requireUser().userId)
  if (itemIds.some((id) => boughtIds.includes(id))) return throwRejection('该考试项目已报名')
  return itemIds.map((id) => exam.items.find((item) => item.id === id) ?? throwRejection('考试项目不存在'))
}

/** Checks the form, and creates an order from it. An order that costs nothing counts as paid immediately. */
function createExamOrder(call: Call, exam: Exam): Order {
  const { db, fields, requireUser } = call
  assertFormIsComplete(call, exam)
  const items = getRequestedItems(call, exam)
  const voucher = findValidVoucher(db, requireUser().userId, exam)
  const fullPrice = sumBy(items, (item) => item.price)
  const price = Math.max(0, fullPrice - (voucher?.amount ?? 0))
  if (parseCents(fields.payPrice) !== price) return throwRejection('价格已变化，请重新报名')
  const identity = { name: fields.name, idCard: fields.idNumber }
  if (isKnownUnderOtherName(db, identity)) return throwRejection('身份证号与姓名不匹配')

  const registration: Registration = { ...identity, itemIds: items.map(({ id }) => id), voucher }
  return placeOrder(call, {
    kind: EXAM_ORDER_KIND,
    productId: exam.id,
    title: exam.title,
    picture: exam.picture,
    price,
    expiresAt: db.now() + MINUTES_TO_PAY * MINUTE,
    details: registration,
  })
}

export default defineEndpoints({
  /** What the registration form needs: the user's details, and what they have already bought. */
  examRegistrationPreCheck: ({ db, requireUser, fields }) => {
    const exam = requireExam(fields.certExamId)
    const { userId, telephone } = requireUser()
    const identity = findIdentity(db, userId)
    const boughtIds = getBoughtItemIds(db, userId)
    const couponPrice = toYuan(findValidVoucher(db, userId, exam)?.amount ?? 0)
    return {
      activityType: exam.kind,
      phoneNumber: telephone,
      realName: identity?.name,
      idNumber: identity?.idCard,
      // Responses have to list every field, even an undefined one: see `Complete`.
      clientConfigVoList: exam.configuredFields.map((field) => ({ desc: undefined, value: undefined, ...field })),
      itemPriceList: exam.items.map(({ id, name, price, listPrice }) => ({
        itemId: id,
        itemName: name,
        entryPrice: toYuan(price),
        couponPrice,
        scribingPrice: toYuan(listPrice),
        examState: boughtIds.includes(id) ? EXAM_STATE.REGISTERED : EXAM_STATE.OPEN,
      })),
      couponPrice,
      orderCode: findUnpaidExamOrder(db, userId)?.orderNo,
    }
  },

  /** Registers the user, and creates the order. */
  examRegistrationOrder: (call) => {
    const exam = requireExam(call.fields.certExamId)
    if (findUnpaidExamOrder(call.db, call.requireUser().userId)) {
      return {
        userOrder: ORDER_OUTCOME.HAS_UNPAID_ORDER,
        orderCode: undefined,
        orderId: undefined,
        totalPrice: undefined,
      }
    }
    const order = createExamOrder(call, exam)
    return {
      userOrder: ORDER_OUTCOME.CREATED,
      orderCode: order.orderNo,
      orderId: order.id,
      totalPrice: toYuan(order.price),
    }
  },

  /** The order that the user hasn't paid yet. */
  examRegistrationPayDetail: ({ db, requireUser }) => {
    const { userId, telephone } = requireUser()
    const order = findUnpaidExamOrder(db, userId)
    if (!order) return null
    const { name, idCard } = getRegistration(order)
    const msLeft = Math.max(0, order.expiresAt! - db.now())
    return {
      orderCode: order.orderNo,
      certExamId: order.productId,
      surplusTime: Math.floor(msLeft / 1000),
      price: toYuan(order.price),
      name,
      phoneNumber: telephone,
      idNumber: idCard,
    }
  },

  examRegistrationCancelOrder: (call) => {
    const ownOrders = getExamOrders(call.db, call.requireUser().userId)
    const order = ownOrders.find(({ orderNo }) => orderNo === call.fields.orderCode) ?? throwRejection('订单不存在')
    closeOrder(call, order)
  },
})
