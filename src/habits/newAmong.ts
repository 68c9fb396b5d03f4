import { isLoggedIn } from '@/store/session'

type Key = string | number

interface Among<T, Row> {
  /** The rows as they stood before anything was sent, such as those on the page or `earlyRows`; nothing where they aren't known. */
  shown(what: T): Row[] | undefined | Promise<Row[] | undefined>
  /** The same rows, as the server has them now. */
  fetch(what: T): Promise<Row[] | null | undefined>
  /** Rows without an id are counted: one more than before that says the same is the new one. */
  key?(row: Row): Key
  /** Whether a row says the same as what was handed in. */
  is(row: Row, what: T, since?: number): boolean
  /** The new row, for whoever goes on with its id. */
  found?(row: Row): unknown
}

/** For `useHandIn`: looks for what was handed in among the server's rows, and tells it from an older twin. */
export const newAmong = <T, Row>({ shown, fetch, key, is, found: tell }: Among<T, Row>) => {
  const keyOf = (row: Row, place: number): Key => key?.(row) ?? place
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
    async before(what: T): Promise<Key[] | undefined> {
      const rows = await shown(what)
      return rows && [...rows, ...latest].filter((row) => isIt(row, what)).map(keyOf)
    },
    async arrived(what: T, before?: Key[], since?: number): Promise<boolean | undefined> {
      const rows = (await fetch(what)) ?? []
      const found = rows.filter((row) => isIt(row, what, since))
      if (key) latest = rows
      if (found.length && !before) return undefined
      const fresh = found.find((row, place) => !before?.includes(keyOf(row, place)))
      if (fresh) tell?.(fresh)
      return Boolean(fresh)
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
