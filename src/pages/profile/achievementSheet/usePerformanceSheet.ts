import { watch } from 'vue'
import type { Fields } from '@/apis/http'
import { usePage } from '@/navigation'
import type { SheetKind, SheetView } from './sheetKinds'
import { usePeriodConfirmation } from './usePeriodConfirmation'
import { useSheetSales } from './useSheetSales'
import { useSheetSelection } from './useSheetSelection'

interface PerformanceSheetOptions {
  kind: SheetKind
  /** Returns the fields that identify the selected period, or `undefined` until the periods are loaded. */
  getPeriod(): Fields | undefined
  /** Returns the filters that only this kind of sheet has. */
  getExtraFilters?(): Fields
}

export type PerformanceSheetState = ReturnType<typeof usePerformanceSheet>

/**
 * A page with a performance sheet (业绩统计): what was sold in a period. Companies also see their commissions, and confirm
 * the period.
 */
export function usePerformanceSheet({ kind, getPeriod, getExtraFilters = () => ({}) }: PerformanceSheetOptions) {
  const view: SheetView = usePage().query.type === 'company' ? 'company' : 'sale'
  const isCompanyView = view === 'company'

  const selection = useSheetSelection({ kind, view, getPeriod, getExtraFilters })
  const sales = useSheetSales(kind, view, selection.selectionRequest)
  const confirmation = usePeriodConfirmation(kind, selection.selectionRequest)
  // The button below the figures shows the status, so that is refreshed whenever new figures have been loaded.
  watch(sales.figuresRequest.data, () => {
    if (isCompanyView && sales.hasFigures.value) confirmation.refreshStatus()
  })

  return { kind, view, isCompanyView, selection, sales, confirmation }
}
