/** The shopping carts of all users. */

import { defineTable, type Database } from '../core/database'
import { throwRejection, type Call } from '../core/endpoints'
import { getSeedUser } from '../core/users'

interface CartRow {
  id: number
  userId: number
  /** The variant of the product, such as a size. A cart has one row for each SKU. */
  skuId: number
  quantity: number
}

export const getAllCartRows = defineTable((db): CartRow[] => {
  const mainUserId = getSeedUser(db, 'main').userId
  const customerId = getSeedUser(db, 'customer').userId
  return [
    { id: 1, userId: mainUserId, skuId: 1251, quantity: 1 }, // A hat, which is withdrawn.
    { id: 2, userId: mainUserId, skuId: 1091, quantity: 1 }, // An alarm clock, which is sold out.
    { id: 3, userId: mainUserId, skuId: 1012, quantity: 1 }, // A teddy bear.
    { id: 4, userId: mainUserId, skuId: 1021, quantity: 2 }, // Toothbrushes.
    { id: 5, userId: customerId, skuId: 1012, quantity: 5 }, // Teddy bears, more than there are in stock.
    { id: 6, userId: customerId, skuId: 1071, quantity: 1 }, // Apples, which aren't delivered to this user.
  ]
})

/** Returns the rows of a user's cart, the newest first. */
export const getUserCart = (db: Database, userId: number) =>
  getAllCartRows(db)
    .filter((row) => row.userId === userId)
    .reverse()

/**
 * Returns the rows whose ids the app has sent, separated by commas, in the order of the ids. Rejects the request if one
 * of them isn't in the user's cart, and also if there are no ids.
 */
export function getRequestedCartRows({ db, requireUser }: Call, ids = ''): CartRow[] {
  const cart = getUserCart(db, requireUser().userId)
  const findRow = (id: string) => cart.find((row) => row.id === Number(id))
  // Without ids, this looks for the row 0, which doesn't exist.
  return ids.split(',').map((id) => findRow(id) ?? throwRejection('购物车商品不存在，请刷新'))
}

export function removeFromCart(db: Database, rowsToRemove: CartRow[]) {
  const allRows = getAllCartRows(db)
  const remainingRows = allRows.filter((row) => !rowsToRemove.includes(row))
  allRows.splice(0, allRows.length, ...remainingRows)
}
