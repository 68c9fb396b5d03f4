import { watch } from 'vue'
import type { Fields } from '@/apis/http'
import { usePage } from '@/navigation'
import type { SheetKind, SheetView } from './sheetKinds'
import { usePeriodConfirmation } from './usePeriodConfirmation'
import { useSheetSales } from './useSheetSales'
import { useSheetSelection } from './useSheetSelection'

export type PerformanceSheetState = ReturnType<typeof usePerformanceSheet>

/**
 * A page with a performance sheet (业绩统计): what was sold in a period. Companies also see their commissions, and confirm
 * the period.
 *
 * `getPeriod` and `getExtraFilters` return fields for the server, which depend on what the user has selected on the
 * page. `getExtraFilters` returns those filters that only one kind of sheet has.
 */
export function usePerformanceSheet(
  kind: SheetKind,
  getPeriod: () => Fields | undefined,
  getExtraFilters: () => Fields = () => ({}),
) {
  const view: SheetView = usePage().query.type === 'company' ? 'company' : 'sale'
  const isCompanyView = view === 'company'

  const selection = useSheetSelection({ kind, view, getPeriod, getExtraFilters })
  const sales = useSheetSales(kind, view, selection.selectionRequest)
  const confirmation = usePeriodConfirmation(kind, selection)
  // The status belongs to the button below the figures, so it is updated whenever they have been loaded.
  watch(sales.figuresRequest.data, () => {
    if (isCompanyView && sales.hasFigures.value) confirmation.updateStatus()
  })

  return { kind, view, isCompanyView, selection, sales, confirmation }
}
