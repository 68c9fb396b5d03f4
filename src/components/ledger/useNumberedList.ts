import { shallowRef, type ShallowRef } from 'vue'
import { requireData } from '@/apis/http'
import { usePagedList, type PagedListState } from '@/composables'
import { numberRows, type Numbered } from '@/utils/lists'

interface CommonOptions<Data, Row> {
  getRows(response: Data): Row[] | undefined
  /** With `false`, nothing is loaded before the first `reload`. */
  immediate?: boolean
}

interface UnpagedListOptions<Data, Row> extends CommonOptions<Data, Row> {
  load(): Promise<Data>
}

interface NumberedListOptions<Data, Row, Filter> extends CommonOptions<Data, Row> {
  load(page: { pageNumber: number; pageSize: number }, filter: Filter): Promise<Data>
  /** The number of rows on all pages, if the server sends it. */
  getTotal?(response: Data): number | undefined
  /** Read at each reload, and passed to `load`. */
  getFilter?(): Filter
  pageSize?: number
}

interface NumberedList<Data, Row> extends PagedListState<Numbered<Row>> {
  /** The response with the latest page. Servers send totals and balances along with the rows. */
  latestResponse: Readonly<ShallowRef<Data | undefined>>
}

/**
 * A `usePagedList` for rows without an id, such as transactions. The position of each row, `rowNumber`, serves as its
 * key.
 */
export function useNumberedList<Data, Row, Filter = undefined>(
  options: NumberedListOptions<Data, Row, Filter>,
): NumberedList<Data, Row> {
  const { load, getRows, getTotal, pageSize = 20, getFilter, immediate } = options
  const latestResponse = shallowRef<Data>()
  const list = usePagedList<Numbered<Row>, Filter>({
    size: pageSize,
    getFilter,
    immediate,
    getKey: ({ rowNumber }) => rowNumber,
    async load({ page: pageNumber, filter, isLatest }) {
      const response = requireData(await load({ pageNumber, pageSize }, filter))
      if (isLatest()) latestResponse.value = response
      const rows = numberRows(getRows(response) ?? [], pageNumber, pageSize)
      return { rows, total: getTotal?.(response) }
    },
  })
  return { ...list, latestResponse }
}

/** A `useNumberedList` for endpoints that send all rows in one response. */
export const useUnpagedList = <Data, Row>({ load, getRows, immediate }: UnpagedListOptions<Data, Row>) =>
  useNumberedList({
    load: () => load(),
    getRows,
    immediate,
    getTotal: (response) => getRows(response)?.length ?? 0,
    pageSize: Number.MAX_SAFE_INTEGER, // All rows fit on the first page.
  })
