import { isLoggedIn } from '@/store/session'

/**
 * Loads the rows for the option `getRowsBefore` of `createNewRowCheck` while the user is still typing, so that
 * submitting doesn't have to wait for them. Call `prefetch` when the text field opens.
 */
export function useRowPrefetch<Row>(fetchRows: () => Promise<Row[] | null | undefined>) {
  let rows: Row[] | undefined
  let latestRequestId = 0
  return {
    getRowsBefore: () => rows,
    async prefetch() {
      if (!isLoggedIn()) return // The request would open the login page.
      const requestId = ++latestRequestId
      rows = undefined
      const newRows = await fetchRows().catch(() => undefined)
      if (requestId === latestRequestId) rows = newRows ?? undefined
    },
  }
}
