/**
 * The products of the mock server's shop, which requests and responses call "goods". Each has one or more SKUs:
 * variants, such as sizes, with a price and a stock of their own.
 */

import { defineTable, type Database } from '../../core/database'
import { throwRejection } from '../../core/endpoints'
import { sumBy } from '../../core/lists'
import { productSeeds, type ProductSeed } from './productSeeds'

export interface Sku {
  id: number
  productId: number
  name: string
  priceCents: number
  stock: number
  picture: string
}
export interface Product {
  id: number
  name: string
  description: string
  /** Whether the page of the product also shows HTML that an editor has pasted from another site. */
  hasPastedHtml?: boolean
  pictures: string[]
  skus: Sku[]
  /** What the delivery costs, without the surcharge for remote provinces. */
  freightCents: number
  excludesRemoteProvinces?: boolean
  /** Whether the product needs no delivery, as an e-book does. */
  isVirtual?: boolean
  /** Whether the product isn't on sale any more. */
  isWithdrawn?: boolean
}

const PICTURES_PER_PRODUCT = 3

export const getAllProducts = defineTable((): Product[] => productSeeds.map(createProduct))

function createProduct({ id, emoji, skus, freightYuan = 0, ...otherFields }: ProductSeed): Product {
  // The mock server draws these pictures. The number at the end of the path decides the colors.
  const getPicture = (index: number) => `/static/goods/${emoji}-${id * PICTURES_PER_PRODUCT + index}.png`
  return {
    id,
    ...otherFields,
    freightCents: toCents(freightYuan),
    pictures: Array.from({ length: PICTURES_PER_PRODUCT }, (_, index) => getPicture(index)),
    skus: skus.map(({ name, priceYuan, stock }, index) => ({
      id: id * 10 + index + 1, // The SKUs of product 101 are 1011, 1012 and so on. A product can have up to ten.
      productId: id,
      name,
      priceCents: toCents(priceYuan),
      stock,
      picture: getPicture(index),
    })),
  }
}

const toCents = (yuan: number) => Math.round(yuan * 100)

export const findProduct = (db: Database, id: number | string) =>
  getAllProducts(db).find((product) => product.id === Number(id))

export const getProduct = (db: Database, id: number | string) => findProduct(db, id) ?? throwRejection('商品不存在')

export function getSku(db: Database, id: number | string): Sku {
  const skus = getAllProducts(db).flatMap((product) => product.skus)
  return skus.find((sku) => sku.id === Number(id)) ?? throwRejection('商品规格不存在')
}

export const getTotalStock = ({ skus }: Product) => sumBy(skus, ({ stock }) => stock)

export const getLowestPriceCents = ({ skus }: Product) => Math.min(...skus.map(({ priceCents }) => priceCents))

/** Returns the lowest and the highest price in yuan, such as `39-59`. If all SKUs cost the same, returns one price. */
export function formatPriceRange(product: Product): string {
  const lowest = getLowestPriceCents(product) / 100
  const highest = Math.max(...product.skus.map(({ priceCents }) => priceCents)) / 100
  return lowest === highest ? String(lowest) : `${lowest}-${highest}`
}
