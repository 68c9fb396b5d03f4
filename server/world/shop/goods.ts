/*
 * Turns the shelves into a world's catalogue and answers lookups, prices and stock from it. The
 * lookups hand out the catalogue's own objects: when an order closes, its counts are added to
 * `stock` through `skuOf`, so a lookup that returned copies would lose them.
 */
import { refuse } from '../../core/family'
import { sumOf } from '../../core/rows'
import { slice, type World } from '../../core/world'
import { shelves } from './shelves'

/** The goods and their specifications. Prices and freight are in cents. */

export interface Sku {
  /** The goods' id and one more digit: 1011 is the first of 101. */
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

/**
 * Shelf prices times 100 are rounded, since 19.9 * 100 falls just short of 1990. Ids leave room
 * for nine specifications: an eleventh of 101 would be 1021, the first of 102.
 */
export const allGoods = slice<Goods[]>(() =>
  shelves.map(({ art, skus, freight = 0, ...goods }) => {
    // Goods 101 has pictures 303 to 305, and 102 starts at 306, so a fourth specification would
    // reach into the next goods' numbers.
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

export const findGoods = (world: World, id: number | string) => allGoods(world).find((one) => one.id === Number(id))
export const goodsOf = (world: World, id: number | string) => findGoods(world, id) ?? refuse(1, '商品不存在')

export const skuOf = (world: World, id: number | string) =>
  allGoods(world)
    .flatMap(({ skus }) => skus)
    .find((one) => one.id === Number(id)) ?? refuse(1, '商品规格不存在')

export const stockOf = ({ skus }: Goods) => sumOf(skus, ({ stock }) => stock)
/**
 * Needs at least one specification; the minimum of none is Infinity.
 */
export const lowestPrice = ({ skus }: Goods) => Math.min(...skus.map(({ price }) => price))
/** `39-59`, or the one price of them all. */
export const priceRange = ({ skus }: Goods) =>
  [...new Set(skus.map(({ price }) => price / 100))]
    .sort((a, b) => a - b)
    .filter((_, place, all) => place === 0 || place === all.length - 1)
    .join('-')

/**
 * Undefined, '', '0' and '2.5' are all refused. Stock isn't looked at here.
 */
export function quantity(sent: string | undefined): number {
  const count = Number(sent)
  return Number.isInteger(count) && count > 0 ? count : refuse(1, '商品数量有误')
}

/** What cart rows and the lines of a confirmation both say. */
export function goodsToBuy(world: World, sku: Sku, count: number) {
  const goods = goodsOf(world, sku.goodsId)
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
