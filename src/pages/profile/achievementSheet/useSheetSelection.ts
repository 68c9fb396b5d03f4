import { computed, ref, watch } from 'vue'
import { requireData, type Fields } from '@/apis/http'
import { useRequest } from '@/composables'
import { toList } from '@/utils/lists'
import { reloadOrToast } from './reloadOrToast'
import type { SheetKind, SheetView } from './sheetKinds'

const ALL_ASSISTANTS_OPTION = { value: '', label: '全部' }

/** `PerformanceSheetOptions` explains the functions. */
interface SelectionOptions {
  kind: SheetKind
  view: SheetView
  getPeriod(): Fields | undefined
  getExtraFilters(): Fields
}

export type SheetSelectionState = ReturnType<typeof useSheetSelection>

/**
 * What the user has selected on a performance sheet: the period, the assistant and other filters, and a text to search
 * for.
 *
 * `selectionRequest` prepares the requests for the figures and the buyers. Its data consists of the selection and the
 * fields of these requests. When the user selects another period or filter, it reloads, and has no data meanwhile.
 *
 * Call `search` when the user has submitted a new `searchText`. The earlier data stays until the new data is ready.
 */
export function useSheetSelection({ kind, view, getPeriod, getExtraFilters }: SelectionOptions) {
  const assistantId = ref<number | string>(ALL_ASSISTANTS_OPTION.value)
  const searchText = ref('')
  const getFilters = () => ({ ...getExtraFilters(), salesUserId: assistantId.value })

  const assistantsRequest = useRequest(async () => toList(await kind.loadAssistants()), {
    immediate: view === 'company', // Only the view of a company has a filter for the assistant.
  })
  const assistantOptions = computed(() => {
    const assistants = assistantsRequest.data.value ?? []
    return [
      ALL_ASSISTANTS_OPTION,
      ...assistants.map(({ salesUserId, salesUserName = '' }) => ({ value: salesUserId, label: salesUserName })),
    ]
  })

  const selectionRequest = useRequest(
    async () => {
      const selection = { period: requireData(getPeriod()), filters: getFilters(), searchText: searchText.value }
      const preparedRequests = await kind.prepareRequests(selection, view)
      return { ...selection, ...preparedRequests }
    },
    { immediate: false },
  )
  watch(
    // Both functions return new objects each time, so their contents are compared. `search` handles `searchText`.
    () => JSON.stringify([getPeriod(), getFilters()]),
    () => {
      selectionRequest.reset()
      if (getPeriod()) void selectionRequest.reload()
      // The list of assistants has no retry button, so a failed one is loaded again with the next selection.
      if (assistantsRequest.error.value) void assistantsRequest.reload()
    },
  )

  return {
    assistantId,
    assistantOptions,
    searchText,
    selectionRequest,
    search: () => reloadOrToast(selectionRequest),
  }
}
