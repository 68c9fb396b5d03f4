import { PERIOD_STATUS, TICKET_SALE, VERDICT } from '../../src/apis/records/referral'
import { callerAs } from '../world/account/standing'
import { refuse, type Call } from '../core/family'
import { sumOf } from '../core/rows'
import { DAY, inMs } from '../core/time'
import type { World } from '../core/world'
import { yuan } from '../world/payment/orders'
import { assistantOf } from '../world/training/assistants'
import { confirmations, periodDeducting, type Period } from '../world/referral/periods'
import { accountOf, ACCOUNTS, commissionOn, recommendedOf, type Sale } from '../world/referral/sales'

/** A period's sales, and the refunds that are deducted in it: its own, and late ones of earlier periods. */
export interface Sheet {
  period?: Period
  sales: Sale[]
  deductions: Sale[]
}

export const sheetOf = (world: World, all: Sale[], period: Period | undefined): Sheet => ({
  period,
  sales: all.filter((sale) => sale.period.key === period?.key),
  deductions: all.filter(
    (sale) => period && sale.refunded && periodDeducting(world, sale.period, sale.refunded)?.key === period.key,
  ),
})

export const narrowed = ({ period, sales, deductions }: Sheet, keep: (sale: Sale) => unknown): Sheet => ({
  period,
  sales: sales.filter(keep),
  deductions: deductions.filter(keep),
})

function searched(sheet: Sheet, { searchField = '', countType }: Call['fields']) {
  const isAsked = ({ name, phone, kind }: Sale) =>
    (name.includes(searchField) || phone.includes(searchField)) && (!countType || kind === Number(countType))
  return narrowed(sheet, isAsked)
}

/** What the company's own assistants have sold, as far as a manager asks for it. */
export function companyPart(call: Call, sheet: Sheet): Sheet {
  callerAs(call, 'manager')
  const { salesUserId } = call.fields
  const isOwn = (sale: Sale) => accountOf(sale) && (!salesUserId || sale.assistantId === Number(salesUserId))
  return searched(narrowed(sheet, isOwn), call.fields)
}

export function recommendedPart(call: Call, sheet: Sheet): Sheet {
  callerAs(call, 'manager')
  return narrowed(sheet, recommendedOf)
}

export function callersPart(call: Call, sheet: Sheet): Sheet {
  const { userId } = callerAs(call, 'sales')
  return searched(
    narrowed(sheet, ({ assistantId }) => assistantId === userId),
    call.fields,
  )
}

export function salesPeople(call: Call) {
  callerAs(call, 'manager')
  return ACCOUNTS.flatMap(({ staff }) => staff).map((id) => ({ salesUserId: id, salesUserName: assistantOf(id)?.name }))
}

/** An assistant's own sheet has no commissions, a training's none on recommendations. */
const NO_COMMISSION = {
  countCommission: undefined,
  countCommissionCompany: undefined,
  countActualCommission: undefined,
  countActualCommissionCompany: undefined,
  countRecommendCommission: undefined,
  countRecommendCommissionCompany: undefined,
  countActualRecommendCommission: undefined,
  countActualRecommendCommissionCompany: undefined,
}
export function performanceOf({ sales }: Sheet) {
  const kept = sales.filter(({ refunded }) => !refunded)
  return { ...NO_COMMISSION, countPerformance: yuan(sumOf(kept, ({ paid }) => paid)), personQuantity: kept.length }
}

const paidInto = (accountId: number) => (sale: Sale) =>
  (accountOf(sale)?.id ?? recommendedOf(sale)?.accountId) === accountId

function byAccount(sheet: Sheet) {
  return ACCOUNTS.map(({ id, name }) => {
    const { sales, deductions } = narrowed(sheet, paidInto(id))
    const earned = sumOf(sales, commissionOn)
    return { id, name, earned, due: earned - sumOf(deductions, commissionOn), deducted: deductions.length > 0 }
  }).filter(({ earned, deducted }) => earned || deducted)
}

/** Before and after deductions, in all and by account. `nameField` is where the asking sheet reads an account's name. */
export function commissionsOf(sheet: Sheet, nameField: 'companyName' | 'companyPublicName') {
  const accounts = byAccount(sheet)
  const row = (id: number, name: string, amount: number, hasAbatement?: boolean) => {
    const nameless = { companyName: undefined, companyPublicName: undefined }
    return { ...nameless, [nameField]: name, publicId: id, amount: amount / 100, hasAbatement }
  }
  return {
    earned: yuan(sumOf(accounts, ({ earned }) => earned)),
    earnedRows: accounts.map(({ id, name, earned }) => row(id, name, earned)),
    due: yuan(sumOf(accounts, ({ due }) => due)),
    dueRows: accounts.map(({ id, name, due, deducted }) => row(id, name, due, deducted)),
  }
}

/** Another company's buyers are its own business. */
const NO_PURCHASE = {
  buyerName: undefined,
  mobile: undefined,
  payAmount: undefined,
  payTime: undefined,
  refundTime: undefined,
  refundAmount: undefined,
  saleUserName: undefined,
}
const purchaseOf = (sale: Sale) => ({
  buyerName: sale.name,
  mobile: sale.phone,
  commission: commissionOn(sale) / 100,
  payAmount: sale.paid / 100,
  payTime: inMs(sale.time),
  refundTime: inMs(sale.refunded),
  saleUserName: assistantOf(sale.assistantId)?.name,
})

export const buyersOf = (world: World, { sales }: Sheet) =>
  sales.map((sale) => ({
    ...purchaseOf(sale),
    type: sale.kind,
    isConfirm: Number(confirmations(world).has(sale.period.key)),
    orderState: Number(Boolean(sale.refunded)),
    refundPrice: sale.refunded && sale.paid / 100,
    state: sale.refunded ? TICKET_SALE.REFUNDED : sale.signedIn ? TICKET_SALE.SIGNED_IN : TICKET_SALE.NOT_SIGNED_IN,
  }))

export function deductionsOf({ fields }: Call, sheet: Sheet) {
  const { deductions } = narrowed(sheet, paidInto(Number(fields.publicId)))
  const deductionsList = deductions.map((sale) => {
    const company = recommendedOf(sale)
    const about = company
      ? { ...NO_PURCHASE, companyName: company.name, totalPrice: sale.paid / 100, commission: commissionOn(sale) / 100 }
      : { ...purchaseOf(sale), refundAmount: sale.paid / 100, companyName: undefined, totalPrice: undefined }
    return { ...about, title: sale.period.key === sheet.period?.key ? '本期退款扣减' : '往期退款扣减', status: 1 }
  })
  return { deductionsAmount: yuan(sumOf(deductions, commissionOn)), deductionsList }
}

const TIME_TO_CONFIRM = 30 * DAY

export function readinessOf(call: Call, sheet: Sheet) {
  callerAs(call, 'manager')
  const { world } = call
  const { period } = sheet
  if (period && confirmations(world).has(period.key)) return { status: PERIOD_STATUS.CONFIRMED, remainingTime: 0 }
  if (!period || period.starts > world.now()) return { status: PERIOD_STATUS.TOO_EARLY, remainingTime: 0 }
  const negative = byAccount(narrowed(sheet, accountOf)).some(({ due }) => due < 0)
  return {
    status: negative ? PERIOD_STATUS.NEGATIVE : PERIOD_STATUS.OPEN,
    remainingTime: Math.max(0, Math.ceil((period.starts + TIME_TO_CONFIRM - world.now()) / 1000)),
  }
}

export function confirmSheet(call: Call, sheet: Sheet) {
  const { world, fields } = call
  const verdict = Number(fields.type)
  const { remark = '' } = fields
  if (readinessOf(call, sheet).status !== PERIOD_STATUS.OPEN) refuse(1, '本期当前不能确认')
  if (verdict !== VERDICT.RIGHT && verdict !== VERDICT.WRONG) refuse(1, '确认信息不能为空')
  if (verdict === VERDICT.WRONG && !remark.trim()) refuse(1, '备注不能为空')
  confirmations(world).set(sheet.period!.key, { time: world.now(), verdict, remark })
  return true
}
