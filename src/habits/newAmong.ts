import { isLoggedIn } from '@/store/session'
import { listOf } from '@/utils/lists'
import { lettersIn } from '@/utils/text'

type Key = string | number

interface Among<T, Row> {
  /** The rows as they stood before anything was sent, such as those on the page or `earlyRows`; nothing where they aren't known. */
  shown(what: T): Row[] | undefined | Promise<Row[] | undefined>
  /** The same rows, as the server has them now. */
  fetch(what: T): Promise<Row[] | null | undefined>
  /** With so many rows a page is full, and the one that is looked for may stand on another. Without it `fetch` answers all there are. */
  size?: number
  /** Rows without an id are known by what they say, and counted. */
  key?(row: Row): Key
  /** Where the server says whose a row is: what others write meanwhile then leaves no doubt. */
  mine?(row: Row): unknown
  /** Whether a new row is what was handed in. Texts come back changed: compare them with `sameWords`. */
  is(row: Row, what: T, since?: number): boolean
  /** The new row, for whoever goes on with its id. */
  found?(row: Row): unknown
}

/**
 * For `useHandIn`: looks for what was handed in among the server's rows, and tells it from an older twin. "Not there" is
 * said only of a whole list with nothing new in it; otherwise nobody can tell.
 */
export function newAmong<T, Row>({ shown, fetch, size = Infinity, key, mine, is, found: tell }: Among<T, Row>) {
  const own = (rows: Row[]) => listOf(rows).filter((row) => !mine || mine(row)) as Row[]
  /** Ids are texts in one answer and numbers in the next. */
  const keyOf = (row: Row) => String(key?.(row) ?? lettersIn(JSON.stringify(row).replace(/\\[rn]/g, '')))
  /** What an earlier look has found isn't new to the next thing, though `shown` may be older. */
  let latest: Row[] = []
  /** A row that lacks something costs only itself. */
  function isIt(row: Row, what: T, since?: number) {
    try {
      return is(row, what, since)
    } catch {
      return false
    }
  }
  return {
    async before(what: T): Promise<string[] | undefined> {
      const rows = await shown(what)
      return rows && [...own(rows), ...latest].map(keyOf)
    },
    async arrived(what: T, before?: string[], since?: number): Promise<boolean | undefined> {
      const rows = await fetch(what)
      if (!rows) return undefined
      const left = [...(before ?? [])]
      const fresh = own(rows).filter((row) => {
        const at = left.indexOf(keyOf(row))
        if (at >= 0) left.splice(at, 1)
        return at < 0
      })
      if (key) latest = own(rows)
      const it = before && fresh.find((row) => isIt(row, what, since))
      if (it) tell?.(it)
      if (it) return true
      return fresh.length || rows.length >= size ? undefined : false
    },
  }
}

/** Fetches such rows while somebody still writes, so that sending needn't wait for them. */
export function earlyRows<Row>(fetch: () => Promise<Row[] | null | undefined>) {
  let rows: Row[] | undefined
  let newest = 0
  return {
    shown: () => rows,
    async look() {
      if (!isLoggedIn()) return // to ask without a login would open the login page
      const mine = ++newest
      rows = undefined
      const found = await fetch().catch(() => undefined)
      if (mine === newest) rows = found ?? undefined
    },
  }
}
