/**
 * A performance sheet (业绩统计) shows what was sold in a period. There is one for practical classes and one for
 * trainings. This file contains the differences between them.
 */

import type { Endpoint } from '@/apis/endpoint'
import { requireData, type Fields } from '@/apis/http'
import {
  PERIOD_STATUS,
  type PerformanceCountView,
  type PerformanceRecord,
  type AssistantOption,
} from '@/apis/records/performanceSheets'
import * as api from '@/apis/performanceSheets'
import { describeClassBuyer, describeTrainingBuyer, type BuyerDetails } from '@/features/referral/buyers'
import { toPeriodStatus, type PeriodStatus } from './periodStatus'

/**
 * Who looks at the sheet: a company, which sees the sales of all its assistants, or one of these assistants, whom the
 * server calls `sale`.
 */
export type SheetView = 'company' | 'sale'

/** What the user has selected on the page. */
export interface SheetSelection {
  /** Fields that identify the period. */
  period: Fields
  filters: Fields & { salesUserId: number | string }
  /** A part of the buyer's name or phone number. */
  searchText: string
}

export interface SheetKind {
  loadAssistants: Endpoint<AssistantOption[]>
  loadFigures: Record<SheetView, Endpoint<PerformanceCountView>>
  loadBuyers: Record<SheetView, Endpoint<PerformanceRecord[]>>
  loadStatus(period: Fields): Promise<PeriodStatus>
  confirmPeriod: Endpoint<unknown>
  /**
   * Prepares the requests for a selection. For a company's trainings, they depend on the status of the period, which is
   * loaded first.
   */
  prepareRequests(selection: SheetSelection, view: SheetView): Promise<PreparedRequests>
  describeBuyer(sale: PerformanceRecord, options: { isCompanyView: boolean }): BuyerDetails
}

/** What `loadFigures` and `loadBuyers` need. */
interface PreparedRequests {
  figureFields: Fields
  buyerFields: Fields
  /** The status of the period, if it was loaded for these fields. The page then doesn't load it a second time. */
  status?: PeriodStatus
}

/**
 * Whether the figures of a period include refunds that aren't confirmed yet. They do until the company has confirmed
 * the period, and also while its status is unknown. Requests contain this as `queryConfirmRefund`.
 */
export const includesUnconfirmedRefunds = (status?: PeriodStatus) => status?.status !== PERIOD_STATUS.CONFIRMED

export const CLASS_SHEET: SheetKind = {
  loadAssistants: api.salesSearchTerm,
  loadFigures: { company: api.renderCompanyCountView, sale: api.renderSalesCountView },
  loadBuyers: { company: api.renderCompanyListPage, sale: api.renderSalesPageView },
  loadStatus: async (period) => toPeriodStatus(requireData(await api.readyConfirm(period))),
  confirmPeriod: api.confirm,
  async prepareRequests({ period, filters, searchText }) {
    const fields = { ...period, ...filters, searchField: searchText }
    return { figureFields: fields, buyerFields: fields }
  },
  describeBuyer: describeClassBuyer,
}

const loadTrainingStatus = async (period: Fields) => toPeriodStatus(requireData(await api.trainingReadyConfirm(period)))

export const TRAINING_SHEET: SheetKind = {
  loadAssistants: api.trainingSalesSearchTerm,
  loadFigures: { company: api.trainingRenderCompanyCountView, sale: api.trainingRenderSalesCountView },
  loadBuyers: { company: api.trainingRenderCompanyList, sale: api.trainingRenderSalesPageView },
  loadStatus: loadTrainingStatus,
  confirmPeriod: api.trainingRegistrationConfirm,
  async prepareRequests({ period, filters, searchText }, view) {
    const figureFields = { ...period, ...filters } // Unlike for classes, the figures can't be searched.
    const buyerFields = { ...figureFields, searchField: searchText }
    if (view === 'sale') {
      // The figures of assistants always include unconfirmed refunds. The list of their buyers has no such option.
      return { figureFields: { ...figureFields, queryConfirmRefund: true }, buyerFields }
    }

    const status = await loadTrainingStatus(period)
    const queryConfirmRefund = includesUnconfirmedRefunds(status)
    return {
      status,
      figureFields: { ...figureFields, queryConfirmRefund },
      buyerFields: { ...buyerFields, queryConfirmRefund },
    }
  },
  describeBuyer: describeTrainingBuyer,
}
