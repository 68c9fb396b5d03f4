import { customRef } from 'vue'
import { storage } from '@/platform/storage'
import { userId } from '@/store/session'
import { PAYMENT_KEY_PREFIX } from '@/store/storageKeys'

interface StoredRow {
  /** Id of the user who pays or orders. */
  owner?: number
  /** In ms. Together with `owner` it identifies the row. */
  createdAt: number
  orderNo?: string
}

/** After a day the user has seen what became of a payment, or has asked the customer service. */
const MAX_AGE_MS = 24 * 3600_000

/**
 * A reactive list in the phone's storage, of what must not be paid or ordered twice. It outlives the page, the app and the
 * login.
 */
export function storedList<Row extends StoredRow>(name: string) {
  const key = PAYMENT_KEY_PREFIX + name
  const rows = customRef<Row[]>((track, trigger) => ({
    get() {
      track()
      const stored = storage.get<Row[]>(key) ?? []
      return stored.filter(({ createdAt }) => Date.now() - createdAt < MAX_AGE_MS)
    },
    set(changedRows) {
      storage.set(key, changedRows)
      trigger()
    },
  }))
  const allExcept = ({ owner, createdAt }: Row) =>
    rows.value.filter((row) => row.owner !== owner || row.createdAt !== createdAt)

  return {
    /** The rows of everybody who uses this phone. */
    all: () => rows.value,
    /** The rows of the user who is logged in. */
    ofCurrentUser: () => rows.value.filter(({ owner }) => owner === userId()),
    /** Adds a row, or replaces its earlier version. */
    put(row: Row) {
      rows.value = [...allExcept(row), row]
    },
    remove(row: Row) {
      rows.value = allExcept(row)
    },
  }
}
