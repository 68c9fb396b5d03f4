import { refuse, type Call } from '../core/family'
import { slice, type World } from '../core/world'

interface CartRow {
  id: number
  userId: number
  skuId: number
  count: number
}

export const carts = slice<CartRow[]>(() => [
  { id: 1, userId: 1001, skuId: 1251, count: 1 },
  { id: 2, userId: 1001, skuId: 1091, count: 1 },
  { id: 3, userId: 1001, skuId: 1012, count: 1 },
  { id: 4, userId: 1001, skuId: 1021, count: 2 },
  // More than is left.
  { id: 5, userId: 1003, skuId: 1012, count: 5 },
  { id: 6, userId: 1003, skuId: 1071, count: 1 },
])

/** The newest first. */
export const cartOf = (world: World, userId: number) =>
  carts(world)
    .filter((one) => one.userId === userId)
    .reverse()

/** The caller's own rows, by their ids joined with commas. */
export function myCartRows({ world, me }: Call, ids = ''): CartRow[] {
  const mine = cartOf(world, me().userId)
  return ids.split(',').map((id) => mine.find((one) => one.id === Number(id)) ?? refuse(1, '购物车商品不存在，请刷新'))
}

export function removeFromCart(world: World, rows: CartRow[]) {
  const all = carts(world)
  for (const row of new Set(rows)) all.splice(all.indexOf(row), 1)
}
