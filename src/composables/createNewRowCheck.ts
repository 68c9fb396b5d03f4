import { isLoggedIn } from '@/store/session'
import { toList } from '@/utils/lists'
import { keepLettersAndDigits } from '@/utils/text'
import type { LostResponseCheck } from './submission/lostResponseCheck'

interface NewRowOptions<T, Row> {
  /**
   * Runs before the content is sent. Returns the rows that the server has until then, such as those on screen, or
   * `undefined` if they aren't known.
   */
  getRowsBefore(content: T): Row[] | undefined | Promise<Row[] | undefined>
  /** Runs after the response was lost. Loads the same rows again. */
  fetchRows(content: T): Promise<Row[] | null | undefined>
  /** The number of rows on a full page. Leave it out if `fetchRows` loads the whole list. */
  pageSize?: number
  /** Identifies a row. Without it, rows are compared by all their fields. */
  getKey?(row: Row): string | number
  /** Whether the user has written the row, if the server says so. The rows of others are then ignored. */
  isOwn?(row: Row): unknown
  /**
   * Whether a new row holds the content, which was sent at `sentAt` (in ms). Servers change texts a little, so compare
   * them with `isSameText`.
   */
  matches(row: Row, content: T, sentAt?: number): boolean
  /** Receives the new row, for callers that need its id. */
  onFound?(row: Row): unknown
}

/**
 * Finds out whether the server has received something although its response was lost. For what becomes a row in one of
 * the server's lists, such as a comment: the list is loaded again and searched for a matching row that wasn't there
 * before. Pass the result to `useSubmission` as its `lostResponseCheck`.
 */
export function createNewRowCheck<T, Row>(options: NewRowOptions<T, Row>): Required<LostResponseCheck<T, string[]>> {
  const { getRowsBefore, fetchRows, pageSize = Infinity, getKey, isOwn, matches, onFound } = options
  /**
   * The rows that the latest check has loaded. `getRowsBefore` may still return the older rows on screen. Then the row
   * of the previous submission is only in this list, and without it would count as new for the next submission.
   */
  let latestRows: Row[] = []

  const getOwnRows = (rows: Row[]) => toList(rows).filter((row) => !isOwn || isOwn(row)) as Row[]

  function getRowKey(row: Row): string {
    const id = getKey?.(row)
    // Servers send the same id as a number in one response and as a string in the next.
    if (id !== undefined && id !== null) return String(id)
    // Servers also change the punctuation and line breaks of stored texts, so only letters and digits are compared.
    const withoutLineBreaks = JSON.stringify(row).replace(/\\[rn]/g, '')
    return keepLettersAndDigits(withoutLineBreaks)
  }

  /**
   * Without ids, two equal rows have the same key. So each known key stands for one row only, and a second one is new.
   */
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
      // Without ids, a row that is also in `getRowsBefore` would be taken for two known rows.
      if (getKey) latestRows = ownRows

      const receivedRow = keysBefore && newRows.find((row) => isMatch(row, content, sentAt))
      if (receivedRow) {
        onFound?.(receivedRow)
        return true
      }
      // One of the new rows may hold the content in a form that `matches` doesn't recognize, or the row is on another
      // page.
      const mayBeOverlooked = newRows.length > 0 || rows.length >= pageSize
      return mayBeOverlooked ? 'unknown' : false
    },
  }
}

/**
 * Loads the rows for `getRowsBefore` while the user is still typing, so that submitting doesn't have to wait for them.
 * Call `prefetch` when the text field opens.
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
