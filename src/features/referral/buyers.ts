import { COMMISSION_STATE, type ProfitStudentItem } from '@/apis/records/assistantCommissions'
import {
  PERFORMANCE_SALE_TYPE,
  TICKET_STATE,
  type DeductionRecord,
  type PerformanceRecord,
} from '@/apis/records/performanceSheets'
import { commentTime, formatToMinute } from '@/utils/dates'
import { smartMaskPhone } from '@/utils/phone'
import { mathComplement, toNumPrice, type Amount } from '@/utils/prices'

/**
 * Several lists show buyers as `BuyerCard`s. The functions in this file convert their records to what the card shows.
 */

type Fact = [label: string, value: string]
type Tag = { text: string; tone: 'brand' | 'gold' | 'danger' }

export interface BuyerDetails {
  title?: string
  /** An empty string shows the default avatar. Without a value, the card has none. */
  avatar?: string
  tags: Tag[]
  phone?: string
  commission?: { text: string; tone?: 'gain' | 'loss' | 'pending' }
  /** Shown as lines with a label and a value. */
  facts: Fact[]
}

/** A student to whom the user has sold a ticket. The commission counts once the student has signed in at the class. */
export function describeStudent(student: ProfitStudentItem): BuyerDetails {
  const hasSignedIn = Number(student.state) !== COMMISSION_STATE.PENDING
  return {
    title: student.name,
    avatar: student.userImageUrl ?? '',
    tags: [hasSignedIn ? { text: '已签到', tone: 'brand' } : { text: '未签到', tone: 'gold' }],
    phone: student.telephone ?? '',
    commission: { text: `+${toNumPrice(student.money ?? 0)}`, tone: hasSignedIn ? 'gain' : 'pending' },
    facts: [
      ['支付金额：', student.ticketExchange ? '门票兑换' : `¥${toNumPrice(student.price ?? 0)}`],
      ['支付时间：', formatToMinute(student.payTime)],
    ],
  }
}

// Buyers in a performance sheet. Companies also see the commission, and the assistant who has sold the ticket.

const SALE_TYPE_NAMES: Partial<Record<number, string>> = {
  [PERFORMANCE_SALE_TYPE.EXCHANGE]: '门票兑换',
  [PERFORMANCE_SALE_TYPE.RETRAIN]: '复训',
  [PERFORMANCE_SALE_TYPE.NEW]: '新报',
}

export function describeClassBuyer(sale: PerformanceRecord, isCompanyView: boolean): BuyerDetails {
  const isRefunded = Number(sale.orderState) === 1
  const facts = getPaymentFacts(sale)
  if (isRefunded && sale.refundPrice) facts.push(['退款金额：', formatYuan(sale.refundPrice)])
  if (isRefunded && sale.refundTime) facts.push(['退款时间:', formatOptionalTime(sale.refundTime)])
  return createSheetBuyer(sale, { isCompanyView, isRefunded, tags: getClassTags(sale), facts })
}

function getClassTags({ isConfirm, type }: PerformanceRecord): Tag[] {
  const tags: Tag[] = []
  const isUnconfirmed = Number(isConfirm) === 0
  if (isUnconfirmed) tags.push({ text: '未确认', tone: 'gold' })
  const typeName = SALE_TYPE_NAMES[Number(type)]
  if (typeName !== undefined) tags.push({ text: typeName, tone: 'brand' })
  return tags
}

export const describeTrainingBuyer = (sale: PerformanceRecord, isCompanyView: boolean) =>
  createSheetBuyer(sale, {
    isCompanyView,
    isRefunded: Number(sale.state) === TICKET_STATE.REFUNDED,
    tags: [],
    facts: getPaymentFacts(sale),
  })

interface SheetBuyerOptions {
  isCompanyView: boolean
  isRefunded: boolean
  /** Not shown if the sale was refunded. Then the card has only the tag "已退款". */
  tags: Tag[]
  facts: Fact[]
}

function createSheetBuyer(sale: PerformanceRecord, options: SheetBuyerOptions): BuyerDetails {
  const { isCompanyView, isRefunded, tags, facts } = options
  return {
    title: sale.buyerName,
    tags: isRefunded ? [{ text: '已退款', tone: 'danger' }] : tags,
    phone: smartMaskPhone(sale.mobile),
    commission: isCompanyView ? formatCommission(sale.commission, isRefunded) : undefined,
    facts: isCompanyView ? [...facts, ['助教：', sale.saleUserName ?? '']] : facts,
  }
}

function getPaymentFacts({ payAmount, payTime }: PerformanceRecord): Fact[] {
  const facts: Fact[] = [['支付金额：', formatYuan(payAmount)]]
  if (payTime) facts.push(['支付时间：', formatOptionalTime(payTime)])
  return facts
}

// Deductions

interface DeductionOptions {
  isCompanyView: boolean
  showsRefundAmount: boolean
}

/** The buyer of something that was refunded, which has reduced the commission. */
export function describeDeduction(deduction: DeductionRecord, options: DeductionOptions): BuyerDetails {
  const isRefunded = isRefund(deduction)
  const facts: Fact[] = [
    ['姓名：', deduction.buyerName ?? ''],
    ['电话：', smartMaskPhone(deduction.mobile)],
    ['支付金额：', formatYuan(deduction.payAmount)],
    ['支付时间：', formatOptionalTime(deduction.payTime)],
  ]
  if (isRefunded && options.showsRefundAmount) facts.push(['退款金额：', formatYuan(deduction.refundAmount)])
  if (isRefunded) facts.push(['退款时间:', formatOptionalTime(deduction.refundTime)])
  if (options.isCompanyView) facts.push(['助教：', deduction.saleUserName ?? ''])
  return { title: deduction.title, tags: [], commission: formatCommission(deduction.commission, isRefunded), facts }
}

export const isRefund = ({ status }: DeductionRecord) => Number(status) === 1

/** After a refund the commission is shown as a loss. The server sends its amount with or without a minus sign. */
export function formatCommission(amount: Amount, isRefunded: boolean): NonNullable<BuyerDetails['commission']> {
  if (!isRefunded) return { text: formatYuan(amount) }
  return { text: `¥-${mathComplement(amount).replace(/^-/, '')}`, tone: 'loss' }
}

const formatYuan = (amount: Amount) => `¥${mathComplement(amount)}`
const formatOptionalTime = (time: number | undefined) => commentTime(time ?? '')
