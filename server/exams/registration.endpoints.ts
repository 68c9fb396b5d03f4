import { EXAM_KIND, EXAM_STATE } from '../../src/apis/records/exams'
import type { ClientConfigField } from '../../src/apis/records/training'
import { standingOf } from '../world/account/standing'
import { family, pageOf, refuse, type Call } from '../core/family'
import { sumOf } from '../core/rows'
import { inMs, MINUTE } from '../core/time'
import { cents, closeOrder, placeOrder, whenPaid } from '../world/payment/orders'
import { qrPicture } from '../core/pictures/qrCode'
import { belongsToAnother, identityOf, rememberPayer } from '../world/training/identities'
import {
  boughtItemsOf,
  EXAM_ORDER,
  examOrdersOf,
  examStateOf,
  openOrderOf,
  PASS_MARK,
  registrationOf,
  usableVoucher,
  vouchersFor,
  voucherState,
  type Registration,
} from '../world/exams/candidates'
import { examOf, exams, ONLINE_EXAM, type Exam } from '../world/exams/exams'
import { sentList } from './sentList'

const PAY_WINDOW = 30 * MINUTE
const EXTRA_FIELDS = ['nation', 'nativePlace', 'formalEducation', 'graduatedSchool', 'major', 'position', 'postalCode']
const ENTRY_RULES = [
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

const paragraphs = (lines: string[]) => lines.map((line, at) => `<p>${at + 1}. ${line}</p>`).join('')

rememberPayer(EXAM_ORDER, registrationOf)
whenPaid(EXAM_ORDER, ({ world, order }) => {
  const { voucher } = registrationOf(order)
  if (voucher) voucher.used = true
  if (order.subject === ONLINE_EXAM.id) standingOf(world, order.userId).roles.add('examCandidate')
})

function checkFilled({ fields }: Call, exam: Exam) {
  const settings = sentList<ClientConfigField>(fields.clientSetting)
  const needed = [
    ...['name', 'idNumber', 'address', 'defaultContactInfo'].map((key) => fields[key]),
    ...exam.fields
      .filter(({ status }) => status === 1)
      .map(({ title }) => settings.find((one) => one.title === title)?.value),
  ]
  if (exam.kind === EXAM_KIND.ONLINE) {
    const extras = sentList<{ field: string; value?: string }>(fields.extendFieldList)
    needed.push(fields.workUnit, ...EXTRA_FIELDS.map((key) => extras.find(({ field }) => field === key)?.value))
  }
  if (!needed.every(Boolean)) refuse(1, '报名信息不完整')
}

function chosenItems({ world, me, fields }: Call, exam: Exam) {
  const ids = [...new Set((fields.itemIds ?? '').split(',').map(Number))]
  const bought = boughtItemsOf(world, me().userId)
  if (ids.some((id) => bought.includes(id))) refuse(1, '该考试项目已报名')
  return ids.map((id) => exam.items.find((item) => item.id === id) ?? refuse(1, '考试项目不存在'))
}

export default family({
  showLearningState: () => true,
  getCertCourseware: () => ({ storageAddress: 'https://pan.example.com/s/velmora-exam', password: 'k7m2' }),

  examRegistrationList: ({ fields }) =>
    pageOf(exams, fields.currentPage, fields.pageSize).map(({ id, title, picture }) => ({
      id,
      title,
      imgList: picture,
    })),

  examRegistrationDetail: ({ world, me, fields, origin }) => {
    const exam = examOf(fields.certExamId)
    return {
      activityType: exam.kind,
      examState: examStateOf(world, me().userId, exam),
      imgEntry: exam.picture,
      entryDesc: `<h3>${exam.title}</h3><p>${exam.about}</p>${paragraphs(ENTRY_RULES)}`,
      imgQw: exam === ONLINE_EXAM ? qrPicture(`${origin}/group/exam-${exam.id}`) : '',
      titleShare: exam.title,
      shareDesc: exam.about,
      imgShare: exam.picture,
    }
  },

  examRegistrationNotice: ({ fields }) => (examOf(fields.certExamId) === ONLINE_EXAM ? EXAM_RULES.join('\n') : ''),

  couponList: ({ world, me, fields }) => {
    const exam = examOf(fields.certExamId)
    return {
      certTitle: exam.title,
      couponDesc: paragraphs(VOUCHER_RULES),
      praCertCouponVoList: vouchersFor(world, me().userId, exam).map((voucher) => ({
        couponPrice: voucher.amount / 100,
        expireTime: inMs(voucher.expires),
        activityTitle: voucher.activity,
        state: voucherState(world, voucher),
      })),
    }
  },

  examRegistrationPreCheck: ({ world, me, fields }) => {
    const exam = examOf(fields.certExamId)
    const { userId, telephone } = me()
    const identity = identityOf(world, userId)
    const bought = boughtItemsOf(world, userId)
    const couponPrice = (usableVoucher(world, userId, exam)?.amount ?? 0) / 100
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
        examState: bought.includes(id) ? EXAM_STATE.REGISTERED : EXAM_STATE.OPEN,
      })),
      couponPrice,
      orderCode: openOrderOf(world, userId)?.no,
    }
  },

  examRegistrationOrder: (call) => {
    const { world, fields } = call
    const member = call.me()
    const exam = examOf(fields.certExamId)
    if (openOrderOf(world, member.userId))
      return { userOrder: 1, orderCode: undefined, orderId: undefined, totalPrice: undefined }
    checkFilled(call, exam)
    const items = chosenItems(call, exam)
    const voucher = usableVoucher(world, member.userId, exam)
    const price = Math.max(0, sumOf(items, (item) => item.price) - (voucher?.amount ?? 0))
    if (cents(fields.payPrice) !== price) refuse(1, '价格已变化，请重新报名')
    const identity = { name: fields.name, idCard: fields.idNumber }
    if (belongsToAnother(world, identity)) refuse(1, '身份证号与姓名不匹配')

    const more: Registration = { ...identity, itemIds: items.map(({ id }) => id), voucher }
    const { id: subject, title, picture } = exam
    const closes = world.now() + PAY_WINDOW
    const order = placeOrder(call, { kind: EXAM_ORDER, subject, title, picture, price, closes, more })
    return { userOrder: 0, orderCode: order.no, orderId: order.id, totalPrice: price / 100 }
  },

  examRegistrationPayDetail: ({ world, me }) => {
    const { userId, telephone } = me()
    const order = openOrderOf(world, userId)
    if (!order) return null
    const { name, idCard } = registrationOf(order)
    return {
      orderCode: order.no,
      certExamId: order.subject,
      surplusTime: Math.max(0, Math.floor((order.closes! - world.now()) / 1000)),
      price: order.price / 100,
      name,
      phoneNumber: telephone,
      idNumber: idCard,
    }
  },

  examRegistrationCancelOrder: (call) => {
    const own = examOrdersOf(call.world, call.me().userId)
    closeOrder(call, own.find(({ no }) => no === call.fields.orderCode) ?? refuse(1, '订单不存在'))
  },
})
