import type { Endpoint } from '@/apis/endpoint'
import { requireData, type Fields } from '@/apis/http'
import {
  PERIOD_STATUS,
  type PerformanceCountView,
  type PerformanceRecord,
  type SalesTerm,
} from '@/apis/records/performanceSheets'
import * as api from '@/apis/referral'
import { describeClassBuyer, describeTrainingBuyer, type BuyerDetails } from '@/features/referral/buyers'
import { toPeriodStatus, type PeriodStatus } from './periodStatus'

/**
 * A performance sheet (业绩统计) shows what was sold in a period. There is one for practical classes and one for trainings.
 * This file contains the differences between them.
 */

/** A company sees the sales of all its assistants, and an assistant (`sale`) only their own. */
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
  loadAssistants: Endpoint<SalesTerm[]>
  loadFigures: Record<SheetView, Endpoint<PerformanceCountView>>
  loadBuyers: Record<SheetView, Endpoint<PerformanceRecord[]>>
  /** `period` contains the fields that identify the period. */
  loadStatus(period: Fields): Promise<PeriodStatus>
  confirmPeriod: Endpoint<unknown>
  /** Returns what is sent to `loadFigures` and `loadBuyers`. */
  createRequestFields(selection: SheetSelection, view: SheetView): Promise<RequestFields>
  describeBuyer(sale: PerformanceRecord, options: { isCompanyView: boolean }): BuyerDetails
}

interface RequestFields {
  figureFields: Fields
  buyerFields: Fields
  /** The status of the period. Only set if it was loaded for the fields, so that the page needn't load it again. */
  status?: PeriodStatus
}

/**
 * The server's field `queryConfirmRefund`: until a period is confirmed, its figures include refunds that aren't
 * confirmed yet.
 */
export const includesUnconfirmedRefunds = (status?: PeriodStatus) => status?.status !== PERIOD_STATUS.CONFIRMED

export const CLASS_SHEET: SheetKind = {
  loadAssistants: api.salesSearchTerm,
  loadFigures: { company: api.renderCompanyCountView, sale: api.renderSalesCountView },
  loadBuyers: { company: api.renderCompanyListPage, sale: api.renderSalesPageView },
  loadStatus: async (period) => toPeriodStatus(requireData(await api.readyConfirm(period))),
  confirmPeriod: api.confirm,
  async createRequestFields({ period, filters, searchText }) {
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
  async createRequestFields({ period, filters, searchText }, view) {
    const figureFields = { ...period, ...filters }
    const buyerFields = { ...figureFields, searchField: searchText }
    if (view === 'sale') return { figureFields: { ...figureFields, queryConfirmRefund: true }, buyerFields }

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
