import {
  SALE_KIND,
  SIGN_IN,
  TICKET_SALE,
  type DeductionRecord,
  type PerformanceRecord,
  type ProfitStudentItem,
} from '@/apis/records/referral'
import { commentTime, formatToMinute } from '@/utils/dates'
import { smartMaskPhone } from '@/utils/phone'
import { mathComplement, toNumPrice, type Amount } from '@/utils/prices'

type Fact = [label: string, value: string]
type Tag = { text: string; tone: 'brand' | 'gold' | 'danger' }

/** What a `BuyerCard` shows. Every list of buyers fills it from its own records. */
export interface BuyerDetails {
  title?: string
  /** Missing in lists without pictures. An empty text shows the default picture. */
  avatar?: string
  tags: Tag[]
  phone?: string
  commission?: { text: string; tone?: 'gain' | 'loss' | 'pending' }
  facts: Fact[]
}

const REFUNDED_TAG: Tag = { text: '已退款', tone: 'danger' }
const SALE_KIND_NAMES: Partial<Record<number, string>> = {
  [SALE_KIND.EXCHANGE]: '门票兑换',
  [SALE_KIND.REPEAT]: '复训',
  [SALE_KIND.NEW]: '新报',
}

/** A student whose class brings the user a commission. It counts once the student has signed in. */
export function buyerFromStudent(student: ProfitStudentItem): BuyerDetails {
  const hasSignedIn = Number(student.state) !== SIGN_IN.NOT_YET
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

/** The buyer of a class. `company` is set in the sheet of a company, which also shows commissions and assistants. */
export function buyerFromClassSale(sale: PerformanceRecord, company: boolean): BuyerDetails {
  const tags: Tag[] = []
  if (Number(sale.isConfirm) === 0) tags.push({ text: '未确认', tone: 'gold' })
  const kindName = SALE_KIND_NAMES[Number(sale.type)]
  if (kindName !== undefined) tags.push({ text: kindName, tone: 'brand' })

  const refundFacts: Fact[] = []
  if (sale.refundPrice) refundFacts.push(['退款金额：', formatYuan(sale.refundPrice)])
  if (sale.refundTime) refundFacts.push(['退款时间:', formatOptionalTime(sale.refundTime)])

  return toBuyer(sale, { company, isRefunded: Number(sale.orderState) === 1, tags, refundFacts })
}

/** The buyer of a training's ticket. `company` as with `classBuyerOf`. */
export const buyerFromTicketSale = (sale: PerformanceRecord, company: boolean) =>
  toBuyer(sale, { company, isRefunded: Number(sale.state) === TICKET_SALE.REFUNDED, tags: [], refundFacts: [] })

/** The buyer of something that reduced the user's commission. */
export function buyerFromDeduction(
  deduction: DeductionRecord,
  company: boolean,
  showsRefundAmount: boolean,
): BuyerDetails {
  const isRefunded = isRefund(deduction)
  const facts: Fact[] = [
    ['姓名：', deduction.buyerName ?? ''],
    ['电话：', smartMaskPhone(deduction.mobile)],
    ['支付金额：', formatYuan(deduction.payAmount)],
    ['支付时间：', formatOptionalTime(deduction.payTime)],
  ]
  if (isRefunded && showsRefundAmount) facts.push(['退款金额：', formatYuan(deduction.refundAmount)])
  if (isRefunded) facts.push(['退款时间:', formatOptionalTime(deduction.refundTime)])
  if (company) facts.push(['助教：', deduction.saleUserName ?? ''])
  return { title: deduction.title, tags: [], commission: formatCommission(deduction.commission, isRefunded), facts }
}

export const isRefund = ({ status }: DeductionRecord) => Number(status) === 1

/** After a refund the commission is shown as a loss. The server sends its amount with or without a minus sign. */
export function formatCommission(amount: Amount, isRefunded: boolean): NonNullable<BuyerDetails['commission']> {
  if (!isRefunded) return { text: formatYuan(amount) }
  return { text: `¥-${mathComplement(amount).replace(/^-/, '')}`, tone: 'loss' }
}

interface SaleDetails {
  company: boolean
  isRefunded: boolean
  /** Shown unless the sale was refunded. */
  tags: Tag[]
  /** Shown if the sale was refunded. */
  refundFacts: Fact[]
}

function toBuyer(sale: PerformanceRecord, { company, isRefunded, tags, refundFacts }: SaleDetails): BuyerDetails {
  const facts: Fact[] = [['支付金额：', formatYuan(sale.payAmount)]]
  if (sale.payTime) facts.push(['支付时间：', formatOptionalTime(sale.payTime)])
  if (isRefunded) facts.push(...refundFacts)
  if (company) facts.push(['助教：', sale.saleUserName ?? ''])
  return {
    title: sale.buyerName,
    tags: isRefunded ? [REFUNDED_TAG] : tags,
    phone: smartMaskPhone(sale.mobile),
    commission: company ? formatCommission(sale.commission, isRefunded) : undefined,
    facts,
  }
}

const formatYuan = (amount: Amount) => `¥${mathComplement(amount)}`
const formatOptionalTime = (time: number | undefined) => commentTime(time ?? '')
