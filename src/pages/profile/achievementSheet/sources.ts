import * as api from '@/apis/distribution'
import type { Endpoint } from '@/apis/endpoint'
import { required, type Fields } from '@/apis/http'
import {
  PERIOD_STATUS,
  type ConfirmationStatus,
  type PerformanceCountView,
  type PerformanceRecord,
  type SalesTerm,
} from '@/apis/records/referral'
import { classBuyerOf, ticketBuyerOf, type Buyer } from '@/features/referral/buyers'
import { centsOf } from '@/utils/prices'

export type View = 'company' | 'sale'

/** What a sheet is drawn up for. */
interface Selection {
  /** The fields that name the period, and so its confirmation. */
  period: Fields
  filters: Fields & { salesUserId: number | string }
  searchField: string
}

/** Where classes and trainings differ. */
export interface Source {
  salesPeople: Endpoint<SalesTerm[]>
  figures: Record<View, Endpoint<PerformanceCountView>>
  buyers: Record<View, Endpoint<PerformanceRecord[]>>
  readiness: Endpoint<ConfirmationStatus>
  confirm: Endpoint<unknown>
  /** What goes out with the calls for the figures and for the buyers, and the period's status where that had to be asked. */
  fields(selection: Selection, view: View): Promise<{ figures: Fields; buyers: Fields; standing?: ConfirmationStatus }>
  buyerOf(sale: PerformanceRecord, company: boolean): Buyer
}

/** Until a period is confirmed, refunds that nobody has confirmed yet count too. */
export const countsOpenRefunds = (status: number | undefined) => Number(status) !== PERIOD_STATUS.CONFIRMED

const TOTALS = [
  'personQuantity',
  'countPerformance',
  'countCommission',
  'countRecommendCommission',
  'countActualCommission',
  'countActualRecommendCommission',
] as const
/** Whatever else an answer says may change with each call. */
export const sameTotals = (one: PerformanceCountView, other: PerformanceCountView) =>
  TOTALS.every((name) => centsOf(one[name]) === centsOf(other[name]))

export const CLASSES: Source = {
  salesPeople: api.salesSearchTerm,
  figures: { company: api.renderCompanyCountView, sale: api.renderSalesCountView },
  buyers: { company: api.renderCompanyListPage, sale: api.renderSalesPageView },
  readiness: api.readyConfirm,
  confirm: api.confirm,
  async fields({ period, filters, searchField }) {
    const all = { ...period, ...filters, searchField }
    return { figures: all, buyers: all }
  },
  buyerOf: classBuyerOf,
}

export const TRAININGS: Source = {
  salesPeople: api.trainingSalesSearchTerm,
  figures: { company: api.trainingRenderCompanyCountView, sale: api.trainingRenderSalesCountView },
  buyers: { company: api.trainingRenderCompanyList, sale: api.trainingRenderSalesPageView },
  readiness: api.trainingReadyConfirm,
  confirm: api.trainingRegistrationConfirm,
  async fields({ period, filters, searchField }, view) {
    const company = view === 'company'
    const standing = company ? required(await api.trainingReadyConfirm(period)) : undefined
    const queryConfirmRefund = countsOpenRefunds(standing?.status)
    return {
      standing,
      figures: { ...period, ...filters, queryConfirmRefund },
      buyers: { ...period, ...filters, searchField, ...(company && { queryConfirmRefund }) },
    }
  },
  buyerOf: ticketBuyerOf,
}
