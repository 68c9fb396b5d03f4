import { computed, watch } from 'vue'
import { requireData } from '@/apis/http'
import type { PerformanceCountView } from '@/apis/records/performanceSheets'
import { useUnpagedList } from '@/components/ledger/useNumberedList'
import { useRequest } from '@/composables'
import { toList } from '@/utils/lists'
import { toCentsOrZero } from '@/utils/prices'
import { reloadOrToast } from './reloadOrToast'
import type { SheetKind, SheetView } from './sheetKinds'
import type { SheetSelectionState } from './useSheetSelection'

/** The figures and the buyers for the current selection. Both are loaded whenever the selection has changed. */
export function useSheetSales(
  kind: SheetKind,
  view: SheetView,
  selectionRequest: SheetSelectionState['selectionRequest'],
) {
  const selection = selectionRequest.data
  const figuresRequest = useRequest(loadFigures, { immediate: false })
  const hasFigures = computed(() => Object.keys(figuresRequest.data.value?.figures ?? {}).length > 0)
  const buyers = useUnpagedList({ immediate: false, load: loadBuyers, getRows: (rows) => rows })

  async function loadBuyers() {
    const { buyerFields } = requireData(selection.value)
    return toList(await kind.loadBuyers[view](buyerFields))
  }

  async function loadFigures() {
    const { figureFields, filters, searchText } = requireData(selection.value)
    const figures = (await kind.loadFigures[view](figureFields)) ?? {}
    const hasFilter = Object.values(filters).some(Boolean)
    return { figures, isWholePeriod: !searchText.trim() && !hasFilter }
  }

  // When the user selects another period or filter, `selection` is `undefined` until the new one is ready. Meanwhile,
  // the page hides the buyers. The old figures are removed immediately (`flush: 'sync'`), so that they never appear
  // below the new selection.
  watch(
    selection,
    (newSelection, previousSelection) => {
      if (!newSelection) {
        figuresRequest.reset()
        return
      }
      void reloadOrToast(figuresRequest)
      // After a search in the same selection, the old buyers stay until the new ones have arrived.
      const isSearch = previousSelection !== undefined
      void buyers.reload({ clear: !isSearch })
    },
    { flush: 'sync' },
  )

  /** Whether the figures on screen are up to date, and are those of the whole period instead of a search result. */
  const showsWholePeriod = computed(() => {
    const isLoading = selectionRequest.isFetching.value || figuresRequest.isFetching.value
    return !isLoading && Boolean(figuresRequest.data.value?.isWholePeriod)
  })

  /** Returns whether the figures on screen are outdated. If so, replaces them, and loads the buyers again. */
  async function replaceOutdatedFigures(): Promise<boolean> {
    const checkedSelection = selection.value
    const shown = figuresRequest.data.value
    const current = await loadFigures()
    // If the user has selected something else meanwhile, its figures are already being loaded.
    if (selection.value !== checkedSelection) return true
    if (shown && hasSameTotals(current.figures, shown.figures)) return false
    figuresRequest.data.value = current
    void buyers.reload()
    return true
  }

  return { figuresRequest, hasFigures, buyers, showsWholePeriod, replaceOutdatedFigures }
}

const TOTAL_FIELDS = [
  'personQuantity',
  'countPerformance',
  'countCommission',
  'countRecommendCommission',
  'countActualCommission',
  'countActualRecommendCommission',
] as const

/**
 * Compares the totals only, because other fields may be different in every response. The server may send a total as a
 * number or as a string, so `toCentsOrZero` converts all of them, even the number of people.
 */
const hasSameTotals = (a: PerformanceCountView, b: PerformanceCountView) =>
  TOTAL_FIELDS.every((name) => toCentsOrZero(a[name]) === toCentsOrZero(b[name]))
