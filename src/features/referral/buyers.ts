/**
 * Several lists show buyers as `BuyerCard`s. The functions in this file convert the server's records to what the card
 * shows.
 */

import { COMMISSION_STATE, type StudentCommission } from '@/apis/records/assistantCommissions'
import {
  SALE_TYPE,
  REFUND_DEDUCTION_STATUS,
  TRAINING_SALE_STATE,
  type DeductionRecord,
  type PerformanceRecord,
} from '@/apis/records/performanceSheets'
import { formatDateTime, formatToMinute } from '@/utils/dates'
import { maskAnyPhoneNumber } from '@/utils/phone'
import { cutToTwoDecimals, removeZeroDecimals, type Amount } from '@/utils/prices'

type DetailRow = [label: string, value: string]
type Tag = { text: string; tone: 'brand' | 'gold' | 'danger' }

export interface BuyerDetails {
  title?: string
  /** An empty string shows the default avatar. Without a value, the card has none. */
  avatar?: string
  tags: Tag[]
  /** Without a value, the card has no line for the phone number. */
  phone?: string
  commission?: { text: string; tone?: 'gain' | 'loss' | 'pending' }
  rows: DetailRow[]
}

/** The platform wants an ASCII colon in this label, unlike in all others. */
const REFUND_TIME_LABEL = '退款时间:'
const REFUNDED_TAG: Tag = { text: '已退款', tone: 'danger' }

/**
 * Describes a student to whom the user has sold a ticket. The commission counts once the student has signed in at the
 * class.
 */
export function describeStudent(student: StudentCommission): BuyerDetails {
  const hasSignedIn = Number(student.state) !== COMMISSION_STATE.PENDING
  return {
    title: student.name,
    avatar: student.userImageUrl ?? '', // Shows the default avatar if the student has none.
    tags: [hasSignedIn ? { text: '已签到', tone: 'brand' } : { text: '未签到', tone: 'gold' }],
    phone: student.telephone ?? '',
    commission: { text: `+${removeZeroDecimals(student.money ?? 0)}`, tone: hasSignedIn ? 'gain' : 'pending' },
    rows: [
      ['支付金额：', student.ticketExchange ? '门票兑换' : `¥${removeZeroDecimals(student.price ?? 0)}`],
      ['支付时间：', formatToMinute(student.payTime)],
    ],
  }
}

// Buyers in a performance sheet

interface ViewOptions {
  /** Whether a company sees the list. It also sees the commission, and the assistant who has sold the ticket. */
  isCompanyView: boolean
}

const SALE_TYPE_NAMES: Partial<Record<number, string>> = {
  [SALE_TYPE.EXCHANGE]: '门票兑换',
  [SALE_TYPE.RETRAIN]: '复训',
  [SALE_TYPE.NEW]: '新报',
}

export function describeClassBuyer(sale: PerformanceRecord, { isCompanyView }: ViewOptions): BuyerDetails {
  const isRefunded = Number(sale.orderState) === 1
  const tags = isRefunded ? [REFUNDED_TAG] : getClassTags(sale)
  const rows = getPaymentRows(sale)
  if (isRefunded && sale.refundPrice) rows.push(['退款金额：', formatYuan(sale.refundPrice)])
  if (isRefunded && sale.refundTime) rows.push([REFUND_TIME_LABEL, formatDateTime(sale.refundTime)])
  return createSheetBuyer(sale, { isCompanyView, isRefunded, tags, rows })
}

function getClassTags({ isConfirm, type }: PerformanceRecord): Tag[] {
  const tags: Tag[] = []
  const isPeriodUnconfirmed = Number(isConfirm) === 0
  if (isPeriodUnconfirmed) tags.push({ text: '未确认', tone: 'gold' })
  const typeName = SALE_TYPE_NAMES[Number(type)]
  if (typeName !== undefined) tags.push({ text: typeName, tone: 'brand' })
  return tags
}

/**
 * Describes the buyer of a training. Unlike the buyer of a class, it has neither tags for the type of the sale nor rows
 * about the refund.
 */
export function describeTrainingBuyer(sale: PerformanceRecord, { isCompanyView }: ViewOptions): BuyerDetails {
  const isRefunded = Number(sale.state) === TRAINING_SALE_STATE.REFUNDED
  const tags = isRefunded ? [REFUNDED_TAG] : []
  return createSheetBuyer(sale, { isCompanyView, isRefunded, tags, rows: getPaymentRows(sale) })
}

interface SheetBuyerOptions extends ViewOptions {
  isRefunded: boolean
  tags: Tag[]
  rows: DetailRow[]
}

function createSheetBuyer(sale: PerformanceRecord, options: SheetBuyerOptions): BuyerDetails {
  const { isCompanyView, isRefunded, tags, rows } = options
  const buyer = { title: sale.buyerName, tags, phone: maskAnyPhoneNumber(sale.mobile) }
  if (!isCompanyView) return { ...buyer, rows }
  return {
    ...buyer,
    commission: formatCommission(sale.commission, isRefunded),
    rows: [...rows, ['助教：', sale.saleUserName ?? '']],
  }
}

function getPaymentRows({ payAmount, payTime }: PerformanceRecord): DetailRow[] {
  const rows: DetailRow[] = [['支付金额：', formatYuan(payAmount)]]
  if (payTime) rows.push(['支付时间：', formatDateTime(payTime)])
  return rows
}

// Deductions

interface DeductionOptions extends ViewOptions {
  showsRefundAmount: boolean
}

/**
 * Describes a deduction from a commission, with the buyer of the ticket. Only deductions because of a refund have rows
 * about it.
 */
export function describeDeduction(deduction: DeductionRecord, options: DeductionOptions): BuyerDetails {
  const isRefund = isCausedByRefund(deduction)
  const rows: DetailRow[] = [
    ['姓名：', deduction.buyerName ?? ''],
    ['电话：', maskAnyPhoneNumber(deduction.mobile)],
    ['支付金额：', formatYuan(deduction.payAmount)],
    ['支付时间：', formatDateTime(deduction.payTime)],
  ]
  if (isRefund && options.showsRefundAmount) rows.push(['退款金额：', formatYuan(deduction.refundAmount)])
  if (isRefund) rows.push([REFUND_TIME_LABEL, formatDateTime(deduction.refundTime)])
  if (options.isCompanyView) rows.push(['助教：', deduction.saleUserName ?? ''])
  return { title: deduction.title, tags: [], commission: formatCommission(deduction.commission, isRefund), rows }
}

/** Whether the commission was reduced because the buyer got the money back, and not for another reason. */
export const isCausedByRefund = ({ status }: DeductionRecord) => Number(status) === REFUND_DEDUCTION_STATUS

/**
 * Formats a commission, which is shown as a loss after a refund. The server then sends the amount with or without a
 * minus sign.
 */
export function formatCommission(amount: Amount, isRefunded: boolean): NonNullable<BuyerDetails['commission']> {
  if (!isRefunded) return { text: formatYuan(amount) }
  const amountWithoutSign = cutToTwoDecimals(amount).replace(/^-/, '')
  return { text: `¥-${amountWithoutSign}`, tone: 'loss' }
}

const formatYuan = (amount: Amount) => `¥${cutToTwoDecimals(amount)}`
