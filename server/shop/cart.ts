import { rejectRequest, type Call } from '../core/endpoints'
import { defineTable, type Database } from '../core/database'

interface CartRow {
  id: number
  userId: number
  skuId: number
  count: number
}

export const carts = defineTable<CartRow[]>(() => [
  { id: 1, userId: 1001, skuId: 1251, count: 1 },
  { id: 2, userId: 1001, skuId: 1091, count: 1 },
  { id: 3, userId: 1001, skuId: 1012, count: 1 },
  { id: 4, userId: 1001, skuId: 1021, count: 2 },
  // More than there is in stock.
  { id: 5, userId: 1003, skuId: 1012, count: 5 },
  { id: 6, userId: 1003, skuId: 1071, count: 1 },
])

/** The newest row is the first. */
export const getCart = (db: Database, userId: number) =>
  carts(db)
    .filter((one) => one.userId === userId)
    .reverse()

/** Returns rows of the user's cart. `ids` are separated by commas. */
export function getOwnCartRows({ db, requireUser }: Call, ids = ''): CartRow[] {
  const mine = getCart(db, requireUser().userId)
  return ids
    .split(',')
    .map((id) => mine.find((one) => one.id === Number(id)) ?? rejectRequest('购物车商品不存在，请刷新'))
}

export function removeFromCart(db: Database, rows: CartRow[]) {
  const all = carts(db)
  for (const row of new Set(rows)) all.splice(all.indexOf(row), 1)
}
