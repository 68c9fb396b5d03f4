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
  getPageFilters(): Fields
}

export type SheetSelectionState = ReturnType<typeof useSheetSelection>

/**
 * What the user has selected on a performance sheet: the period, the assistant and other filters, and a text to search
 * for.
 *
 * `selectionRequest` contains the selection with the fields that are sent for it. It is empty from the moment when the
 * user selects something else until the new fields are known. The text only counts after `search()`.
 */
export function useSheetSelection({ kind, view, getPeriod, getPageFilters }: SelectionOptions) {
  const assistantId = ref<number | string>(ALL_ASSISTANTS.value)
  const searchText = ref('')
  const getFilters = () => ({ ...getPageFilters(), salesUserId: assistantId.value })

  const assistantsRequest = useRequest(async () => Array.from((await kind.loadAssistants()) ?? []), {
    immediate: view === 'company',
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
      const requestFields = await kind.createRequestFields(selection, view)
      return { ...selection, ...requestFields }
    },
    { immediate: false },
  )
  watch(
    () => JSON.stringify([getPeriod(), getFilters()]),
    () => {
      selectionRequest.reset()
      if (getPeriod()) void selectionRequest.reload()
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
