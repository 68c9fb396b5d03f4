import {
  SALE_KIND,
  SIGN_IN,
  TICKET_SALE,
  type DeductionRecord,
  type PerformanceRecord,
  type ProfitStudentItem,
} from '@/apis/records/referral'
import { commentTime, toTheMinute } from '@/utils/dates'
import { smartMaskPhone } from '@/utils/phone'
import { mathComplement, toNumPrice, type Amount } from '@/utils/prices'

type Fact = [label: string, value: string]
type Tag = { text: string; tone: 'brand' | 'gold' | 'bad' }

/** What a buyer's card says. Each list words it from its own rows. */
export interface Buyer {
  title?: string
  /** Students have a face, even where its picture is missing. */
  face?: string
  tags: Tag[]
  phone?: string
  commission?: { text: string; tone?: 'gain' | 'loss' | 'pending' }
  facts: Fact[]
}

const yuan = (amount: Amount) => `¥${mathComplement(amount)}`
const when = (time: number | undefined) => commentTime(time ?? '')
const those = <T>(...rows: Array<T | false>) => rows.filter((row): row is T => row !== false)

/** The server sends what a refund takes back as a plain amount. */
export const commissionOf = (amount: Amount, refunded: boolean): NonNullable<Buyer['commission']> =>
  refunded ? { text: `¥-${mathComplement(amount).replace(/^-/, '')}`, tone: 'loss' } : { text: yuan(amount) }

export function studentOf(student: ProfitStudentItem): Buyer {
  const signedIn = Number(student.state) !== SIGN_IN.NOT_YET
  return {
    title: student.name,
    face: student.userImageUrl ?? '',
    tags: [signedIn ? { text: '已签到', tone: 'brand' } : { text: '未签到', tone: 'gold' }],
    phone: student.telephone ?? '',
    commission: { text: `+${toNumPrice(student.money ?? 0)}`, tone: signedIn ? 'gain' : 'pending' },
    facts: [
      ['支付金额：', student.ticketExchange ? '门票兑换' : `¥${toNumPrice(student.price ?? 0)}`],
      ['支付时间：', toTheMinute(student.payTime)],
    ],
  }
}

const REFUNDED: Tag = { text: '已退款', tone: 'bad' }
const KINDS: Partial<Record<number, string>> = {
  [SALE_KIND.EXCHANGE]: '门票兑换',
  [SALE_KIND.REPEAT]: '复训',
  [SALE_KIND.NEW]: '新报',
}

function buyerOf(sale: PerformanceRecord, company: boolean, refunded: boolean, tags: Tag[], refund: Fact[]): Buyer {
  return {
    title: sale.buyerName,
    tags: refunded ? [REFUNDED] : tags,
    phone: smartMaskPhone(sale.mobile),
    commission: company ? commissionOf(sale.commission, refunded) : undefined,
    facts: those<Fact>(
      ['支付金额：', yuan(sale.payAmount)],
      Boolean(sale.payTime) && ['支付时间：', when(sale.payTime)],
      ...(refunded ? refund : []),
      company && ['助教：', sale.saleUserName ?? ''],
    ),
  }
}

export function classBuyerOf(sale: PerformanceRecord, company: boolean): Buyer {
  const kind = KINDS[Number(sale.type)]
  const tags = those<Tag>(
    Number(sale.isConfirm) === 0 && { text: '未确认', tone: 'gold' },
    kind !== undefined && { text: kind, tone: 'brand' },
  )
  const refund = those<Fact>(
    Boolean(sale.refundPrice) && ['退款金额：', yuan(sale.refundPrice)],
    Boolean(sale.refundTime) && ['退款时间:', when(sale.refundTime)],
  )
  return buyerOf(sale, company, Number(sale.orderState) === 1, tags, refund)
}

export const ticketBuyerOf = (sale: PerformanceRecord, company: boolean) =>
  buyerOf(sale, company, Number(sale.state) === TICKET_SALE.REFUNDED, [], [])

export const isRefund = ({ status }: DeductionRecord) => Number(status) === 1

export function deductedBuyerOf(deduction: DeductionRecord, company: boolean, tellsAmount: boolean): Buyer {
  const refunded = isRefund(deduction)
  return {
    title: deduction.title,
    tags: [],
    commission: commissionOf(deduction.commission, refunded),
    facts: those<Fact>(
      ['姓名：', deduction.buyerName ?? ''],
      ['电话：', smartMaskPhone(deduction.mobile)],
      ['支付金额：', yuan(deduction.payAmount)],
      ['支付时间：', when(deduction.payTime)],
      refunded && tellsAmount && ['退款金额：', yuan(deduction.refundAmount)],
      refunded && ['退款时间:', when(deduction.refundTime)],
      company && ['助教：', deduction.saleUserName ?? ''],
    ),
  }
}
