import { toList } from '@/utils/lists'
import { keepLettersAndDigits } from '@/utils/text'
import type { LostResponseCheck } from './submission/lostResponseCheck'

interface NewRowOptions<Content, Row> {
  /**
   * Runs before the content is sent. Returns the rows that the server has until then, such as those on screen, or
   * `undefined` if they aren't known.
   */
  getRowsBefore(content: Content): Row[] | undefined | Promise<Row[] | undefined>
  /** Runs after the response was lost. Loads the same rows again. */
  fetchRows(content: Content): Promise<Row[] | null | undefined>
  /** The number of rows on a full page. Leave it out if `fetchRows` loads the whole list. */
  pageSize?: number
  /**
   * Identifies a row. Leave it out only if the rows have no ids. They are then compared by all their fields, so a row
   * counts as new after any of its fields has changed, and `getRowsBefore` must return the result of each submission.
   */
  getKey?(row: Row): string | number
  /** Returns a truthy value if the user has written the row. Leave it out if the list has no rows of other users. */
  isOwn?(row: Row): unknown
  /**
   * Whether a new row holds the content, which was sent at `sentAt` (in ms). Servers change texts a little, so compare
   * them with `isSameText`.
   */
  matches(row: Row, content: Content, sentAt: number): boolean
  /** Receives the new row, for callers that need its id. */
  onFound?(row: Row): unknown
}

/**
 * Creates a `lostResponseCheck` for `useSubmission`. It finds out whether the server has received something although
 * its response was lost. Use it for content that becomes a row in one of the server's lists, such as a comment: the
 * list is loaded again and searched for a matching row that wasn't there before.
 */
export function createNewRowCheck<Content, Row>(
  options: NewRowOptions<Content, Row>,
): Required<LostResponseCheck<Content, string[]>> {
  const { getRowsBefore, fetchRows, pageSize = Infinity, getKey, isOwn, matches, onFound } = options
  /**
   * The rows that the latest check has loaded. `getRowsBefore` may return an older list, without the row that this
   * check has found. That row would then look new at the next check, too.
   */
  let lastCheckedRows: Row[] = []

  /** Returns the rows that the user has written. `toList` drops the gaps that some servers leave among the rows. */
  const getOwnRows = (rows: Row[]) => toList(rows).filter((row) => !isOwn || isOwn(row)) as Row[]

  function getRowKey(row: Row): string {
    const id = getKey?.(row)
    // Servers send the same id as a number in one response and as a string in the next.
    if (id !== undefined && id !== null) return String(id)
    // Servers also change the punctuation and line breaks of stored texts, so only letters and digits are compared.
    // JSON contains a line break as \n, whose n would count as a letter.
    const withoutLineBreaks = JSON.stringify(row).replace(/\\[rn]/g, '')
    return keepLettersAndDigits(withoutLineBreaks)
  }

  /**
   * Returns the rows whose keys aren't known yet. Without ids, two equal rows have the same key. So each known key
   * stands for one row only, and a second one is new.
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

  /**
   * Calls `matches`, and returns false if it throws. A row with missing fields may cause that, which must not end the
   * search.
   */
  function isMatch(row: Row, content: Content, sentAt: number): boolean {
    try {
      return matches(row, content, sentAt)
    } catch {
      return false
    }
  }

  return {
    async takeSnapshot(content) {
      const rowsBefore = await getRowsBefore(content)
      if (!rowsBefore) return undefined
      return [...getOwnRows(rowsBefore), ...lastCheckedRows].map(getRowKey)
    },

    async wasReceived(content, keysBefore, sentAt) {
      const rows = await fetchRows(content)
      if (!Array.isArray(rows)) return 'unknown'
      const ownRows = getOwnRows(rows)
      // Without ids, `takeSnapshot` must not list a row twice, because each known key stands for one row.
      if (getKey) lastCheckedRows = ownRows

      // The new row may be on the next page.
      const isFullPage = rows.length >= pageSize
      // Without a snapshot, any row may be the new one.
      if (!keysBefore) return ownRows.length > 0 || isFullPage ? 'unknown' : false

      const newRows = getNewRows(ownRows, keysBefore)
      const receivedRow = newRows.find((row) => isMatch(row, content, sentAt))
      if (receivedRow) {
        onFound?.(receivedRow)
        return true
      }
      // One of the new rows may hold the content in a form that `matches` doesn't recognize.
      return newRows.length > 0 || isFullPage ? 'unknown' : false
    },
  }
}
