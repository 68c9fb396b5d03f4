import { shallowRef, watch, type ShallowRef } from 'vue'
import { isRejection, requireData } from '@/apis/http'
import { usePageTimeout, usePagedList, type PagedListState } from '@/composables'
import { switchTab } from '@/navigation'
import { numberRows, type Numbered } from '@/utils/lists'

interface LedgerOptions<Response, Row, Filter> {
  load(page: { pageNumber: number; pageSize: number }, filter: Filter): Promise<Response>
  getRows(response: Response): Row[] | undefined
  /** The number of rows on all pages, if the server sends it. */
  getTotal?(response: Response): number | undefined
  /** Read at each reload, and passed to `load`. */
  getFilter?(): Filter
  size?: number
  immediate?: boolean
}

interface Ledger<Response, Row> extends PagedListState<Numbered<Row>> {
  /** The response with the latest page. Servers send totals and balances along with the rows. */
  latestResponse: Readonly<ShallowRef<Response | undefined>>
}

const REJECTION_DELAY_MS = 1500

/** A `usePagedList` for rows without an id, such as transactions. Each row gets its position as `rowNumber`. */
export function useLedger<Response, Row, Filter = undefined>(
  options: LedgerOptions<Response, Row, Filter>,
): Ledger<Response, Row> {
  const { load, getRows, getTotal, size = 20, getFilter, immediate } = options
  const latestResponse = shallowRef<Response>()
  const list = usePagedList<Numbered<Row>, Filter>({
    size,
    getFilter,
    immediate,
    getKey: ({ rowNumber }) => rowNumber,
    async load({ page, size: pageSize, filter: currentFilter, isLatest }) {
      const response = requireData(await load({ pageNumber: page, pageSize }, currentFilter))
      if (isLatest()) latestResponse.value = response
      return { rows: numberRows(getRows(response) ?? [], page, size), total: getTotal?.(response) }
    },
  })
  return { ...list, latestResponse }
}

/**
 * A `useLedger` for endpoints that send all rows in one response: the list consists of a single page without a limit.
 */
export function useUnpagedLedger<Response, Row>(
  options: Pick<LedgerOptions<Response, Row, undefined>, 'getRows' | 'immediate'> & { load(): Promise<Response> },
) {
  return useLedger({
    ...options,
    load: () => options.load(),
    getTotal: (response) => options.getRows(response)?.length ?? 0,
    size: Number.MAX_SAFE_INTEGER,
  })
}

/**
 * If the server rejects the list, the user may not see the page. Then the home tab opens, after the user has had time
 * to read the server's message. After other errors the user can retry.
 */
export function leavePageWhenRejected({ error }: Pick<PagedListState<unknown>, 'error'>) {
  const runLater = usePageTimeout()
  watch(error, (latestError) => {
    if (isRejection(latestError)) runLater(REJECTION_DELAY_MS, () => switchTab('pages/index/Index'))
  })
}
