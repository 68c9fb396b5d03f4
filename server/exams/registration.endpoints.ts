import { EXAM_KIND, EXAM_STATE } from '../../src/apis/records/exams'
import type { ClientConfigField } from '../../src/apis/records/training'
import { addRole } from '../database/account/roles'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate, sumBy } from '../core/lists'
import { inMilliseconds, MINUTE } from '../core/time'
import { parseCents, closeOrder, placeOrder, onOrderPaid } from '../database/payment/orders'
import { getQrCodePath } from '../core/pictures/qrCode'
import { hasOtherName, findIdentity, storeIdentityOnPayment } from '../database/training/identities'
import {
  getBoughtItemIds,
  EXAM_ORDER,
  getExamOrders,
  getExamState,
  findUnpaidOrder,
  PASS_MARK,
  registrationOf,
  findValidVoucher,
  getVouchers,
  getVoucherState,
  type Registration,
} from '../database/exams/candidates'
import { examOf, exams, ONLINE_EXAM, type Exam } from '../database/exams/exams'
import { parseRecordList } from './parseRecordList'

/** Exams, and the registration for them: vouchers, the form, the order. */

const TIME_TO_PAY = 30 * MINUTE
const EXTRA_FIELDS = ['nation', 'nativePlace', 'formalEducation', 'graduatedSchool', 'major', 'position', 'postalCode']
const REGISTRATION_RULES = [
  '请使用本人的真实姓名和身份证号报名，支付成功后无法修改。',
  '请提前准备好报名表所需的照片。',
  '订单请在30分钟内支付，超时将自动关闭。',
  '纸质证书将寄往报名时填写的通信地址。',
]
const EXAM_RULES = [
  '题库练习不限次数，进度会自动保存。',
  `模拟考试和正式考试各10道题，满分100分，${PASS_MARK}分及格。`,
  '多选题全部选对才得分；答过的题目不能返回修改。',
  '中途退出不保留考试进度，未通过可以重新考试。',
  '通过正式考试后即可领取证书。',
]
const VOUCHER_RULES = [
  '抵扣券通过参加实战班获得，仅限本人使用。',
  '报名时自动抵扣，每次限用一张。',
  '过期作废，不可兑换现金。',
]

const toParagraphs = (lines: string[]) => lines.map((line, index) => `<p>${index + 1}. ${line}</p>`).join('')

storeIdentityOnPayment(EXAM_ORDER, registrationOf)
onOrderPaid(EXAM_ORDER, ({ db, order }) => {
  const { voucher } = registrationOf(order)
  if (voucher) voucher.used = true
  if (order.subject === ONLINE_EXAM.id) addRole(db, order.userId, 'examCandidate')
})

/** Rejects a registration with an empty field. */
function requireCompleteForm({ fields }: Call, exam: Exam) {
  const configuredFields = parseRecordList<ClientConfigField>(fields.clientSetting)
  const requiredTitles = exam.fields.filter(({ status }) => status === 1).map(({ title }) => title)
  const requiredValues = [
    fields.name,
    fields.idNumber,
    fields.address,
    fields.defaultContactInfo,
    ...requiredTitles.map((title) => configuredFields.find((field) => field.title === title)?.value),
  ]
  if (exam.kind === EXAM_KIND.ONLINE) {
    const extraFields = parseRecordList<{ field: string; value?: string }>(fields.extendFieldList)
    const extraValues = EXTRA_FIELDS.map((key) => extraFields.find(({ field }) => field === key)?.value)
    requiredValues.push(fields.workUnit, ...extraValues)
  }
  if (!requiredValues.every(Boolean)) rejectRequest('报名信息不完整')
}

/** Returns the items that the user registers for. Rejects those that the user has bought already. */
function getRequestedItems({ db, requireUser, fields }: Call, exam: Exam) {
  const ids = [...new Set((fields.itemIds ?? '').split(',').map(Number))]
  const boughtIds = getBoughtItemIds(db, requireUser().userId)
  if (ids.some((id) => boughtIds.includes(id))) rejectRequest('该考试项目已报名')
  return ids.map((id) => exam.items.find((item) => item.id === id) ?? rejectRequest('考试项目不存在'))
}

export default defineEndpoints({
  showLearningState: () => true,
  getCertCourseware: () => ({ storageAddress: 'https://pan.example.com/s/velmora-exam', password: 'k7m2' }),

  examRegistrationList: ({ fields }) =>
    paginate(exams, fields.currentPage, fields.pageSize).map(({ id, title, picture }) => ({
      id,
      title,
      imgList: picture,
    })),

  examRegistrationDetail: ({ db, requireUser, fields, origin }) => {
    const exam = examOf(fields.certExamId)
    return {
      activityType: exam.kind,
      examState: getExamState(db, requireUser().userId, exam),
      imgEntry: exam.picture,
      entryDesc: `<h3>${exam.title}</h3><p>${exam.about}</p>${toParagraphs(REGISTRATION_RULES)}`,
      imgQw: exam === ONLINE_EXAM ? getQrCodePath(`${origin}/group/exam-${exam.id}`) : '',
      titleShare: exam.title,
      shareDesc: exam.about,
      imgShare: exam.picture,
    }
  },

  examRegistrationNotice: ({ fields }) => (examOf(fields.certExamId) === ONLINE_EXAM ? EXAM_RULES.join('\n') : ''),

  couponList: ({ db, requireUser, fields }) => {
    const exam = examOf(fields.certExamId)
    return {
      certTitle: exam.title,
      couponDesc: toParagraphs(VOUCHER_RULES),
      praCertCouponVoList: getVouchers(db, requireUser().userId, exam).map((voucher) => ({
        couponPrice: voucher.amount / 100,
        expireTime: inMilliseconds(voucher.expires),
        activityTitle: voucher.activity,
        state: getVoucherState(db, voucher),
      })),
    }
  },

  examRegistrationPreCheck: ({ db, requireUser, fields }) => {
    const exam = examOf(fields.certExamId)
    const { userId, telephone } = requireUser()
    const identity = findIdentity(db, userId)
    const boughtIds = getBoughtItemIds(db, userId)
    const couponPrice = (findValidVoucher(db, userId, exam)?.amount ?? 0) / 100
    return {
      activityType: exam.kind,
      phoneNumber: telephone,
      realName: identity?.name,
      idNumber: identity?.idCard,
      clientConfigVoList: exam.fields.map(({ type, title, status, desc }) => ({
        type,
        title,
        status,
        desc,
        value: undefined,
      })),
      itemPriceList: exam.items.map(({ id, name, price, listPrice }) => ({
        itemId: id,
        itemName: name,
        entryPrice: price / 100,
        couponPrice,
        scribingPrice: listPrice / 100,
        examState: boughtIds.includes(id) ? EXAM_STATE.REGISTERED : EXAM_STATE.OPEN,
      })),
      couponPrice,
      orderCode: findUnpaidOrder(db, userId)?.orderNo,
    }
  },

  examRegistrationOrder: (call) => {
    const { db, fields } = call
    const { userId } = call.requireUser()
    const exam = examOf(fields.certExamId)
    if (findUnpaidOrder(db, userId)) {
      return { userOrder: 1, orderCode: undefined, orderId: undefined, totalPrice: undefined }
    }
    requireCompleteForm(call, exam)
    const items = getRequestedItems(call, exam)
    const voucher = findValidVoucher(db, userId, exam)
    const fullPrice = sumBy(items, (item) => item.price)
    const price = Math.max(0, fullPrice - (voucher?.amount ?? 0))
    if (parseCents(fields.payPrice) !== price) rejectRequest('价格已变化，请重新报名')
    const identity = { name: fields.name, idCard: fields.idNumber }
    if (hasOtherName(db, identity)) rejectRequest('身份证号与姓名不匹配')

    const more: Registration = { ...identity, itemIds: items.map(({ id }) => id), voucher }
    const { id: subject, title, picture } = exam
    const closes = db.now() + TIME_TO_PAY
    const order = placeOrder(call, {
      kind: EXAM_ORDER,
      subject,
      title,
      picture,
      price,
      expiresAt: closes,
      details: more,
    })
    return { userOrder: 0, orderCode: order.orderNo, orderId: order.id, totalPrice: price / 100 }
  },

  examRegistrationPayDetail: ({ db, requireUser }) => {
    const { userId, telephone } = requireUser()
    const order = findUnpaidOrder(db, userId)
    if (!order) return null
    const { name, idCard } = registrationOf(order)
    return {
      orderCode: order.orderNo,
      certExamId: order.subject,
      surplusTime: Math.max(0, Math.floor((order.expiresAt! - db.now()) / 1000)),
      price: order.price / 100,
      name,
      phoneNumber: telephone,
      idNumber: idCard,
    }
  },

  examRegistrationCancelOrder: (call) => {
    const ownOrders = getExamOrders(call.db, call.requireUser().userId)
    const order = ownOrders.find(({ orderNo }) => orderNo === call.fields.orderCode) ?? rejectRequest('订单不存在')
    closeOrder(call, order)
  },
})
