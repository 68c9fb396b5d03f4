import { defineTable, type Database } from '../core/database'
import { rejectRequest, type Call } from '../core/endpoints'
import { getSeedUser } from '../core/users'

/** The shopping carts of all users. */

interface CartRow {
  id: number
  userId: number
  /** The variant of the product, such as a size. */
  skuId: number
  quantity: number
}

/** The rows of all users' carts. A cart has one row for each SKU. */
export const getCartRows = defineTable((db): CartRow[] => {
  const mainUserId = getSeedUser(db, 'main').userId
  const customerId = getSeedUser(db, 'customer').userId
  return [
    { id: 1, userId: mainUserId, skuId: 1251, quantity: 1 }, // withdrawn
    { id: 2, userId: mainUserId, skuId: 1091, quantity: 1 }, // sold out
    { id: 3, userId: mainUserId, skuId: 1012, quantity: 1 },
    { id: 4, userId: mainUserId, skuId: 1021, quantity: 2 },
    { id: 5, userId: customerId, skuId: 1012, quantity: 5 }, // more than the stock
    { id: 6, userId: customerId, skuId: 1071, quantity: 1 },
  ]
})

/** Returns a user's cart, the newest row first. */
export const getCart = (db: Database, userId: number) =>
  getCartRows(db)
    .filter((row) => row.userId === userId)
    .reverse()

/**
 * Returns rows of the user's cart. `ids` are separated by commas. Rejects the call if one of them isn't in the cart.
 */
export function getOwnCartRows({ db, requireUser }: Call, ids = ''): CartRow[] {
  const cart = getCart(db, requireUser().userId)
  return ids
    .split(',')
    .map((id) => cart.find((row) => row.id === Number(id)) ?? rejectRequest('购物车商品不存在，请刷新'))
}

export function removeFromCart(db: Database, rowsToRemove: CartRow[]) {
  const rows = getCartRows(db)
  for (const row of new Set(rowsToRemove)) rows.splice(rows.indexOf(row), 1)
}
