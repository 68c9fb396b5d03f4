import { isLoggedIn } from '@/store/session'
import { toList } from '@/utils/lists'
import { keepLettersAndDigits } from '@/utils/text'
import type { ReceiptCheck } from './submission/receiptCheck'

interface NewRowOptions<T, Row> {
  /** Returns the server's rows from before the content is sent, such as those on screen, or `undefined` if they aren't known. */
  getRowsBefore(content: T): Row[] | undefined | Promise<Row[] | undefined>
  /** Loads the same rows again. */
  fetchRows(content: T): Promise<Row[] | null | undefined>
  /** The number of rows on a full page. Leave it out if `fetchRows` loads the whole list. */
  pageSize?: number
  /** Identifies a row. Without it, rows are compared by all their fields. */
  key?(row: Row): string | number
  /** Whether the user has written the row, if the server says so. The rows of others are then ignored. */
  isOwn?(row: Row): unknown
  /** Whether a new row holds the content. Servers change texts a little, so compare them with `isSameText`. */
  matches(row: Row, content: T, sentAt?: number): boolean
  /** Receives the new row, for callers that need its id. */
  onFound?(row: Row): unknown
}

/**
 * Creates the `receiptCheck` of a submission whose content becomes a row in one of the server's lists. After a lost response,
 * the list is loaded and searched for a matching row that wasn't there before.
 */
export function detectNewRow<T, Row>(options: NewRowOptions<T, Row>): Required<ReceiptCheck<T, string[]>> {
  const { getRowsBefore, fetchRows, pageSize = Infinity, key, isOwn, matches, onFound } = options
  /** The rows of the latest check. `getRowsBefore` may return older ones, but these aren't new to the next submission. */
  let latestRows: Row[] = []

  const getOwnRows = (rows: Row[]) => toList(rows).filter((row) => !isOwn || isOwn(row)) as Row[]

  /** Returns a string, because servers send the same id as a number in one response and as a string in the next. */
  function getRowKey(row: Row): string {
    const id = key?.(row)
    if (id !== undefined && id !== null) return String(id)
    const withoutLineBreaks = JSON.stringify(row).replace(/\\[rn]/g, '')
    return keepLettersAndDigits(withoutLineBreaks)
  }

  /** Without ids, several rows may have the same key. So each known key stands for one row only. */
  function getNewRows(rows: Row[], knownKeys: string[]): Row[] {
    const remainingKeys = [...knownKeys]
    return rows.filter((row) => {
      const index = remainingKeys.indexOf(getRowKey(row))
      if (index === -1) return true
      remainingKeys.splice(index, 1)
      return false
    })
  }

  /** A row with missing fields may make `matches` throw. That must not end the search. */
  function isMatch(row: Row, content: T, sentAt?: number): boolean {
    try {
      return matches(row, content, sentAt)
    } catch {
      return false
    }
  }

  return {
    async takeSnapshot(content) {
      const rows = await getRowsBefore(content)
      return rows && [...getOwnRows(rows), ...latestRows].map(getRowKey)
    },

    async wasReceived(content, keysBefore, sentAt) {
      const rows = await fetchRows(content)
      if (!rows) return 'unknown'
      const ownRows = getOwnRows(rows)
      const newRows = getNewRows(ownRows, keysBefore ?? [])
      if (key) latestRows = ownRows

      const receivedRow = keysBefore && newRows.find((row) => isMatch(row, content, sentAt))
      if (receivedRow) {
        onFound?.(receivedRow)
        return true
      }
      // The content may be a new row that the server has changed, or be on another page.
      const mayBeOverlooked = newRows.length > 0 || rows.length >= pageSize
      return mayBeOverlooked ? 'unknown' : false
    },
  }
}

/** Loads the rows for `getRowsBefore` while the user is still typing, so that submitting doesn't have to wait for them. */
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
