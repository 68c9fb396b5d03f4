import { rejectRequest } from '../../core/endpoints'
import { sumBy } from '../../core/lists'
import { defineTable, type Database } from '../../core/database'
import { goodsSeeds, type GoodsSeed } from './goodsSeeds'

/** The goods of the shop. Each has one or more SKUs: variants, such as sizes, with a price and a stock of their own. */

export interface Sku {
  id: number
  goodsId: number
  name: string
  priceCents: number
  stock: number
  picture: string
}
export interface Goods {
  id: number
  name: string
  description: string
  pictures: string[]
  skus: Sku[]
  freightCents: number
  /** The shop doesn't deliver the goods to remote provinces. */
  excludesRemoteProvinces?: boolean
  /** The goods need no delivery, such as an e-book. */
  isVirtual?: boolean
  /** The goods aren't on sale any more. */
  isWithdrawn?: boolean
}

export const getAllGoods = defineTable((): Goods[] => goodsSeeds.map(createGoods))

function createGoods({ emoji, skus, freightYuan = 0, ...goods }: GoodsSeed): Goods {
  // The number decides the colors of the picture.
  const getPicture = (index: number) => `/static/goods/${emoji}-${goods.id * 3 + index}.png`
  return {
    ...goods,
    freightCents: freightYuan * 100,
    pictures: [0, 1, 2].map(getPicture),
    skus: skus.map(({ name, yuan, stock }, index) => ({
      id: goods.id * 10 + index + 1, // The SKUs of the goods 101 are 1011, 1012 and so on.
      goodsId: goods.id,
      name,
      priceCents: Math.round(yuan * 100),
      stock,
      picture: getPicture(index),
    })),
  }
}

export const findGoods = (db: Database, id: number | string) => getAllGoods(db).find((goods) => goods.id === Number(id))

export const getGoods = (db: Database, id: number | string) => findGoods(db, id) ?? rejectRequest('商品不存在')

export function getSku(db: Database, id: number | string): Sku {
  const skus = getAllGoods(db).flatMap((goods) => goods.skus)
  return skus.find((sku) => sku.id === Number(id)) ?? rejectRequest('商品规格不存在')
}

export const getTotalStock = ({ skus }: Goods) => sumBy(skus, ({ stock }) => stock)

export const getLowestPriceCents = ({ skus }: Goods) => Math.min(...skus.map(({ priceCents }) => priceCents))

/** Returns the lowest and the highest price in yuan, such as `39-59`. If all SKUs cost the same, returns one price. */
export function formatPriceRange(goods: Goods): string {
  const lowest = getLowestPriceCents(goods) / 100
  const highest = Math.max(...goods.skus.map(({ priceCents }) => priceCents)) / 100
  return lowest === highest ? String(lowest) : `${lowest}-${highest}`
}

/** Rejects the call if the app hasn't sent a whole number above 0. */
export function parseQuantity(sentQuantity: string | undefined): number {
  const quantity = Number(sentQuantity)
  return Number.isInteger(quantity) && quantity > 0 ? quantity : rejectRequest('商品数量有误')
}

/** The fields that the rows of the cart and those of an order confirmation have in common. */
export function toGoodsToBuy(db: Database, sku: Sku, quantity: number) {
  const goods = getGoods(db, sku.goodsId)
  return {
    goodsId: goods.id,
    goodsName: goods.name,
    goodsSku: sku.name,
    imageUrl: sku.picture,
    price: sku.priceCents / 100,
    buyNum: quantity,
    stock: sku.stock,
    upShelf: goods.isWithdrawn ? 0 : 1,
  }
}
