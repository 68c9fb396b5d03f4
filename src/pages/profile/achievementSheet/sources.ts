import * as api from '@/apis/distribution'
import type { Endpoint } from '@/apis/endpoint'
import { requireData, type Fields } from '@/apis/http'
import {
  PERIOD_STATUS,
  type ConfirmationStatus,
  type PerformanceCountView,
  type PerformanceRecord,
  type SalesTerm,
} from '@/apis/records/referral'
import { buyerFromClassSale, buyerFromTicketSale, type BuyerDetails } from '@/features/referral/buyers'
import { toCentsOrZero } from '@/utils/prices'

/** A company sees the sales of all its assistants, and an assistant only their own. */
export type View = 'company' | 'sale'

/** What the user has chosen to see. */
interface Selection {
  /** Fields that identify the period. A company confirms the figures of a period as a whole. */
  period: Fields
  filters: Fields & { salesUserId: number | string }
  /** A name or phone number to search for. */
  searchField: string
}

/** The endpoints for the sales of classes or of trainings, and what else is different for them. */
export interface Source {
  salesPeople: Endpoint<SalesTerm[]>
  figures: Record<View, Endpoint<PerformanceCountView>>
  buyers: Record<View, Endpoint<PerformanceRecord[]>>
  readiness: Endpoint<ConfirmationStatus>
  confirm: Endpoint<unknown>
  /** Returns the fields that are sent for the figures and for the buyers. `status` is the period's status, if it was loaded for that. */
  fields(selection: Selection, view: View): Promise<{ figures: Fields; buyers: Fields; status?: ConfirmationStatus }>
  toBuyer(sale: PerformanceRecord, company: boolean): BuyerDetails
}

/** The server's field `queryConfirmRefund`: until a period is confirmed, its figures include refunds that aren't confirmed yet. */
export const includesOpenRefunds = (status: number | undefined) => Number(status) !== PERIOD_STATUS.CONFIRMED

const TOTAL_FIELDS = [
  'personQuantity',
  'countPerformance',
  'countCommission',
  'countRecommendCommission',
  'countActualCommission',
  'countActualRecommendCommission',
] as const
/** Compares the totals only. Other fields may be different in every response. */
export const hasSameTotals = (a: PerformanceCountView, b: PerformanceCountView) =>
  TOTAL_FIELDS.every((name) => toCentsOrZero(a[name]) === toCentsOrZero(b[name]))

export const CLASSES: Source = {
  salesPeople: api.salesSearchTerm,
  figures: { company: api.renderCompanyCountView, sale: api.renderSalesCountView },
  buyers: { company: api.renderCompanyListPage, sale: api.renderSalesPageView },
  readiness: api.readyConfirm,
  confirm: api.confirm,
  async fields({ period, filters, searchField }) {
    const fields = { ...period, ...filters, searchField }
    return { figures: fields, buyers: fields }
  },
  toBuyer: buyerFromClassSale,
}

export const TRAININGS: Source = {
  salesPeople: api.trainingSalesSearchTerm,
  figures: { company: api.trainingRenderCompanyCountView, sale: api.trainingRenderSalesCountView },
  buyers: { company: api.trainingRenderCompanyList, sale: api.trainingRenderSalesPageView },
  readiness: api.trainingReadyConfirm,
  confirm: api.trainingRegistrationConfirm,
  async fields({ period, filters, searchField }, view) {
    const isCompany = view === 'company'
    const status = isCompany ? requireData(await api.trainingReadyConfirm(period)) : undefined
    const queryConfirmRefund = includesOpenRefunds(status?.status)
    return {
      status,
      figures: { ...period, ...filters, queryConfirmRefund },
      buyers: { ...period, ...filters, searchField, ...(isCompany && { queryConfirmRefund }) },
    }
  },
  toBuyer: buyerFromTicketSale,
}
