import { rejectRequest } from '../../core/endpoints'
import { sumBy } from '../../core/lists'
import { defineTable, type Database } from '../../core/database'
import { goodsSeeds } from './shelves'

/** The goods of the shop and their specifications. Prices and freight are in cents. */

export interface Sku {
  /** The id of the goods and one more digit: 1011 is the first specification of 101. */
  id: number
  goodsId: number
  text: string
  price: number
  stock: number
  picture: string
}
export interface Goods {
  id: number
  name: string
  about: string
  pictures: string[]
  skus: Sku[]
  freight: number
  nearOnly?: boolean
  virtual?: boolean
  withdrawn?: boolean
}

export const allGoods = defineTable<Goods[]>(() =>
  goodsSeeds.map(({ art, skus, freight = 0, ...goods }) => {
    const view = (n: number) => `/static/goods/${art}-${goods.id * 3 + n}.png`
    return {
      ...goods,
      freight: freight * 100,
      pictures: [0, 1, 2].map(view),
      skus: skus.map(([text, price, stock], i) => ({
        id: goods.id * 10 + i + 1,
        goodsId: goods.id,
        text,
        price: Math.round(price * 100),
        stock,
        picture: view(i),
      })),
    }
  }),
)

export const findGoods = (db: Database, id: number | string) => allGoods(db).find((one) => one.id === Number(id))
export const getGoods = (db: Database, id: number | string) => findGoods(db, id) ?? rejectRequest('商品不存在')

export const getSku = (db: Database, id: number | string) =>
  allGoods(db)
    .flatMap(({ skus }) => skus)
    .find((one) => one.id === Number(id)) ?? rejectRequest('商品规格不存在')

export const getTotalStock = ({ skus }: Goods) => sumBy(skus, ({ stock }) => stock)
export const getLowestPrice = ({ skus }: Goods) => Math.min(...skus.map(({ price }) => price))
/** `39-59`, or a single price if all specifications cost the same. */
export const formatPriceRange = ({ skus }: Goods) =>
  [...new Set(skus.map(({ price }) => price / 100))]
    .sort((a, b) => a - b)
    .filter((_, place, all) => place === 0 || place === all.length - 1)
    .join('-')

export function parseQuantity(sent: string | undefined): number {
  const count = Number(sent)
  return Number.isInteger(count) && count > 0 ? count : rejectRequest('商品数量有误')
}

/** The fields that the rows of the cart and those of an order confirmation have in common. */
export function toGoodsToBuy(db: Database, sku: Sku, count: number) {
  const goods = getGoods(db, sku.goodsId)
  return {
    goodsId: goods.id,
    goodsName: goods.name,
    goodsSku: sku.text,
    imageUrl: sku.picture,
    price: sku.price / 100,
    buyNum: count,
    stock: sku.stock,
    upShelf: goods.withdrawn ? 0 : 1,
  }
}
