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

/** Older rows are ignored. By then, the user has seen the result of a payment, or has contacted customer service. */
const MAX_AGE_MS = 24 * 60 * 60 * 1000

/**
 * Creates a list in the phone's storage, for things that must not be paid or ordered twice. It outlives the page, the
 * app and the login. Components that read the list are updated when it changes.
 */
export function createStoredList<Row extends StoredRow>(name: string) {
  const key = PAYMENT_KEY_PREFIX + name
  // Reads from and writes to the storage directly, so there is no copy in memory that could be outdated.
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
    /** The rows of all users of this phone. */
    getAll: () => rows.value,
    getForCurrentUser: () => rows.value.filter((row) => row.userId === getUserId()),
    /** Adds a row at the end. If the list has an earlier version of the row, it is removed. */
    put(row: Row) {
      rows.value = [...getOtherRows(row), row]
    },
    remove(row: Row) {
      rows.value = getOtherRows(row)
    },
  }
}
