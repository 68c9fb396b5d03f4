import { computed, ref, watch } from 'vue'
import { requireData, type Fields } from '@/apis/http'
import { useRequest } from '@/composables'
import { reloadOrToast } from './reloadOrToast'
import type { SheetKind, SheetView } from './sheetKinds'

const ALL_ASSISTANTS = { value: '', label: '全部' }

interface SelectionOptions {
  kind: SheetKind
  view: SheetView
  /** Returns the fields that identify the selected period, or `undefined` until the periods are loaded. */
  getPeriod(): Fields | undefined
  /** Returns the filters that only one kind of sheet has. */
  getExtraFilters(): Fields
}

export type SheetSelectionState = ReturnType<typeof useSheetSelection>

/**
 * What the user has selected on a performance sheet: the period, the assistant and other filters, and a text to search
 * for.
 *
 * `selectionRequest` converts the selection to the fields with which the figures and the buyers are loaded. Its data
 * contains both. When the user selects something else, the data is `undefined` until the new fields are ready. A new
 * search text is used from the next `search()` or the next change of the selection.
 */
export function useSheetSelection({ kind, view, getPeriod, getExtraFilters }: SelectionOptions) {
  const assistantId = ref<number | string>(ALL_ASSISTANTS.value)
  const searchText = ref('')
  const getFilters = () => ({ ...getExtraFilters(), salesUserId: assistantId.value })

  const assistantsRequest = useRequest(async () => (await kind.loadAssistants()) ?? [], {
    immediate: view === 'company', // Only a company can filter the sales by assistant.
  })
  const assistantOptions = computed(() => {
    const assistants = assistantsRequest.data.value ?? []
    return [
      ALL_ASSISTANTS,
      ...assistants.map(({ salesUserId, salesUserName = '' }) => ({ value: salesUserId, label: salesUserName })),
    ]
  })

  const selectionRequest = useRequest(
    async () => {
      const selection = { period: requireData(getPeriod()), filters: getFilters(), searchText: searchText.value }
      const requestFields = await kind.loadRequestFields(selection, view)
      return { ...selection, ...requestFields }
    },
    { immediate: false },
  )
  watch(
    // Both functions return new objects each time, so their contents are compared.
    () => JSON.stringify([getPeriod(), getFilters()]),
    () => {
      selectionRequest.reset()
      if (getPeriod()) void selectionRequest.reload()
      // The page has no retry button for the list of assistants.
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
