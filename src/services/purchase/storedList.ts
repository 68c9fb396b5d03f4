import { customRef } from 'vue'
import { storage } from '@/platform/storage'
import { getUserId } from '@/store/session'
import { PAYMENT_KEY_PREFIX } from '@/store/storageKeys'

interface StoredRow {
  /** The user who pays or orders. */
  userId?: number
  /** In ms. Together with `userId` it identifies the row. */
  createdAt: number
}

/** After a day the user has seen what became of a payment, or has asked the customer service. */
const MAX_AGE_MS = 24 * 3600_000

/**
 * Creates a list in the phone's storage, for things that must not be paid or ordered twice. It outlives the page, the
 * app and the login. Components that read the list are updated when it changes.
 */
export function createStoredList<Row extends StoredRow>(name: string) {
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

  const isSameRow = (a: Row, b: Row) => a.userId === b.userId && a.createdAt === b.createdAt
  const getOtherRows = (row: Row) => rows.value.filter((other) => !isSameRow(other, row))

  return {
    /** The rows of everybody who uses this phone. */
    getAll: () => rows.value,
    getForCurrentUser: () => rows.value.filter((row) => row.userId === getUserId()),
    /** Adds a row, or replaces its earlier version. */
    put(row: Row) {
      rows.value = [...getOtherRows(row), row]
    },
    remove(row: Row) {
      rows.value = getOtherRows(row)
    },
  }
}
