import { shallowRef, watch, type ShallowRef } from 'vue'
import { isRefusal, required } from '@/apis/http'
import { useLater, usePaged, type Paged } from '@/habits'
import { switchTab } from '@/navigation'
import { placed, type Placed } from '@/utils/lists'

interface LedgerOptions<Answer, Row, Filter> {
  ask(fields: { pageNumber: number; pageSize: number }, filter: Filter): Promise<Answer>
  rows(answer: Answer): Row[] | undefined
  /** How many rows the server has, where it says so. */
  total?(answer: Answer): number | undefined
  filter?(): Filter
  size?: number
  now?: boolean
}

interface Ledger<Answer, Row> extends Paged<Placed<Row>> {
  /** The newest answer, for the totals that come with each page. */
  summary: Readonly<ShallowRef<Answer | undefined>>
}

/** Rows that have no id of their own, page by page. */
export function useLedger<Answer, Row, Filter = undefined>(
  options: LedgerOptions<Answer, Row, Filter>,
): Ledger<Answer, Row> {
  const { ask, rows, total, size = 20, filter, now } = options
  const summary = shallowRef<Answer>()
  const list = usePaged<Placed<Row>, Filter>({
    size,
    filter,
    now,
    key: ({ place }) => place,
    async load({ page, size: pageSize, filter: asked, isLatest }) {
      const answer = required(await ask({ pageNumber: page, pageSize }, asked))
      if (isLatest()) summary.value = answer
      return { rows: placed(rows(answer) ?? [], page, size), total: total?.(answer) }
    },
  })
  return { ...list, summary }
}

/** Rows that come in one answer, however many they are. */
export function useWholeLedger<Answer, Row>(
  options: Pick<LedgerOptions<Answer, Row, undefined>, 'rows' | 'now'> & { ask(): Promise<Answer> },
) {
  return useLedger({
    ...options,
    ask: () => options.ask(),
    total: (answer) => options.rows(answer)?.length ?? 0,
    size: Number.MAX_SAFE_INTEGER,
  })
}

/** A member to whom the server refuses the page has nothing to do on it. A lost network leaves the retry. */
export function leaveWhenRefused({ failure }: Pick<Paged<unknown>, 'failure'>) {
  const later = useLater()
  watch(failure, (error) => {
    if (isRefusal(error)) later(1500, () => switchTab('pages/index/Index'))
  })
}
