import { customRef } from 'vue'
import { storage } from '@/platform/storage'
import { getUserId } from '@/store/session'
import { PAYMENT_KEY_PREFIX } from '@/store/storageKeys'

interface StoredItem {
  /** The user who pays or orders. */
  userId?: number
  /** In ms. Together with `userId` it identifies the item. */
  createdAt: number
}

/**
 * Older items are ignored, and deleted when the list next changes. By then, the user has seen the result of a payment,
 * or has contacted customer service.
 */
const MAX_AGE_MS = 24 * 60 * 60 * 1000

/**
 * Creates a list in the phone's storage, for things that must not be paid or ordered twice. It outlives the page, the
 * app and the login. Components that read the list are updated when it changes.
 */
export function createStoredList<Item extends StoredItem>(name: string) {
  const key = PAYMENT_KEY_PREFIX + name
  // Reads from and writes to the storage directly, so there is no copy in memory that could be outdated. As a ref, it
  // still updates components.
  const items = customRef<Item[]>((track, trigger) => ({
    get() {
      track()
      const stored = storage.get<Item[]>(key) ?? []
      return stored.filter(({ createdAt }) => Date.now() - createdAt < MAX_AGE_MS)
    },
    set(changedItems) {
      storage.set(key, changedItems)
      trigger()
    },
  }))

  const isSameItem = (a: Item, b: Item) => a.userId === b.userId && a.createdAt === b.createdAt
  const getOtherItems = (item: Item) => items.value.filter((other) => !isSameItem(other, item))

  return {
    /** The items of all users of this phone. */
    getAll: () => items.value,
    getForCurrentUser: () => items.value.filter(({ userId }) => userId === getUserId()),
    /** Adds an item at the end of the list. It replaces an earlier version of the same item. */
    put(item: Item) {
      items.value = [...getOtherItems(item), item]
    },
    remove(item: Item) {
      items.value = getOtherItems(item)
    },
  }
}
