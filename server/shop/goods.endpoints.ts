/**
 * The endpoints for the shop's home page, its search, and the page of a product with its delivery. Requests and
 * responses call a product "goods".
 */

import {
  LODGING_GOODS_ID,
  ON_SALE,
  SKU_TYPE,
  type GoodsCard,
  type GoodsDetailRecord,
  type GoodsFreight,
} from '../../src/apis/records/shop'
import type { Database } from '../core/database'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { createPastedHtml } from '../database/lessons/pastedHtml'
import {
  findDeliveryAddress,
  getOwnAddress,
  getUserAddresses,
  toOrderAddress,
  type Address,
} from '../database/shop/addresses'
import { calculateFreightCents, canDeliver } from '../database/shop/delivery'
import { PICTURE_BOOKS_ID } from '../database/shop/productSeeds'
import {
  findProduct,
  formatPriceRange,
  getAllProducts,
  getLowestPriceCents,
  getProduct,
  getTotalStock,
  type Product,
} from '../database/shop/products'
import { getUserCart } from './cart'

const POPULAR_SEARCHES = [
  '儿童牙刷',
  '儿童耳机',
  '儿童足球',
  '晚安绘本',
  '晚安小熊',
  '餐盘',
  '书包',
  '水杯',
  '亲子',
  '蜡笔',
]

/** What the real server sends if the product doesn't exist. */
const NO_PRODUCT = {} as Complete<GoodsDetailRecord>

/** After so many days, the server confirms the receipt of the goods if the user hasn't done it. */
const DAYS_UNTIL_AUTOMATIC_RECEIPT = 7

/**
 * The products that users can find in the shop. The room and meals at a training are a product, too, but only the page
 * of the training leads there.
 */
const getListedProducts = (db: Database) =>
  getAllProducts(db).filter(({ id, isWithdrawn }) => !isWithdrawn && id !== LODGING_GOODS_ID)

const toGoodsCard = (product: Product): Complete<GoodsCard> => ({
  goodsId: product.id,
  logoImage: product.pictures[0],
  goodsName: product.name,
  price: getLowestPriceCents(product) / 100,
  sellOut: getTotalStock(product) > 0, // Contrary to its name, this is true while the goods are in stock.
})

const toDeliveryFields = (product: Product, address: Address | undefined): Complete<GoodsFreight> => ({
  isDelivery: canDeliver(product, address),
  deliveryCosts: calculateFreightCents([product], address) / 100,
})

/**
 * Whether the name contains all characters of the query in this order. There can be others in between, so "儿童牙刷"
 * finds "儿童软毛牙刷".
 */
function matchesQuery(name: string, query: string): boolean {
  let position = -1
  for (const character of query) {
    position = name.indexOf(character, position + 1)
    if (position < 0) return false
  }
  return true
}

function createDescriptionHtml(product: Product, origin: string): string {
  const { name, description, pictures, isVirtual, hasPastedHtml } = product
  const createImage = (path: string) => `<p><img src="${origin}${path}" alt=""></p>`
  const deliveryNote = isVirtual ? '无需配送，支付后即可使用。' : '工作日 48 小时内发货。收到后如有破损，请联系客服。'
  const html = [
    `<h3>${name}</h3><p>${description}</p>`,
    createImage(pictures[1]),
    `<p>${deliveryNote}</p>`,
    createImage(pictures[2]),
  ].join('')
  return hasPastedHtml ? html + createPastedHtml(origin) : html
}

export default defineEndpoints({
  /** The shop's home page. */
  getShopInfo: ({ db, user, fields, origin }) => {
    const products = getListedProducts(db)
    return {
      total: products.length,
      goodsMainList: paginate(products, fields.currentPage, fields.pageSize).map(toGoodsCard),
      salesStatus: !user, // If true, the page doesn't show the user's beans.
      integral: (user?.beans ?? 0) / 100, // The database has beans in hundredths.
      shopCarCount: user ? getUserCart(db, user.userId).length : 0,
      shopBannerList: [
        { bannerImg: '/static/banner/reading-1.png', bannerType: 'goods', bannerContent: String(PICTURE_BOOKS_ID) },
        { bannerImg: '/static/banner/family-1.png', bannerType: 'url', bannerContent: `${origin}/mall` },
      ],
    }
  },

  /** The searches that the app suggests. */
  shopSearchLexicon: () => POPULAR_SEARCHES,

  /** The products that match a search. The app loads all results with one request, so they aren't paginated. */
  getShopSearch: ({ db, fields }) => {
    const matches = getListedProducts(db).filter(({ name }) => matchesQuery(name, fields.searchKey ?? ''))
    return { total: matches.length, goodsMainList: matches.map(toGoodsCard) }
  },

  getGoodsInfo: (call) => {
    const product = findProduct(call.db, call.fields.goodsId)
    if (!product) return NO_PRODUCT
    const address = findDeliveryAddress(call)
    const [firstSku] = product.skus
    const saleState = product.isWithdrawn ? 0 : ON_SALE
    return {
      id: product.id,
      name: product.name,
      price: firstSku.priceCents / 100, // The app shows this for a product with a single SKU.
      newPrice: formatPriceRange(product), // The app shows this if there are several SKUs.
      skuType: product.skus.length > 1 ? SKU_TYPE.SEVERAL : SKU_TYPE.SINGLE,
      skuId: firstSku.id,
      goodsSku: firstSku.name,
      upShelf: saleState,
      skuUpShelf: saleState,
      stock: getTotalStock(product),
      imageList: product.pictures,
      remarksDetail: createDescriptionHtml(product, call.origin),
      ...toDeliveryFields(product, address),
      addressPojo: toOrderAddress(address),
      shareTitle: product.name,
      shareIntroduction: product.description,
      shareImg: product.pictures[0],
    }
  },

  /** The variants of a product, such as sizes. */
  getGoodsSpecification: ({ db, fields }) =>
    getProduct(db, fields.goodsId).skus.map((sku) => ({
      goodsSkuId: sku.id,
      goodsSkuSpecification: sku.name,
      goodsSkuPrice: sku.priceCents / 100,
      goodsInventory: sku.stock,
      goodsSkuPicture: sku.picture,
    })),

  /** Whether the shop delivers a product to an address, and what that costs. */
  getGoodsExpressTemplate: (call) => {
    const { db, fields } = call
    return toDeliveryFields(getProduct(db, fields.goodsId), getOwnAddress(call, fields.addressId))
  },

  /** The user's addresses, and whether the shop delivers the product to each of them. */
  getGoodsShippingAddress: ({ db, requireUser, fields }) => {
    const product = getProduct(db, fields.goodsId)
    return getUserAddresses(db, requireUser().userId).map((address) => ({
      addressId: address.addressId,
      shippingAddressName: address.name,
      shippingAddressPhone: address.phone,
      province: address.province,
      city: address.city,
      county: address.county,
      address: address.street,
      ifDefault: address.isDefault,
      isDelivery: canDeliver(product, address),
    }))
  },

  /** After how many days an order counts as received. */
  getReceiveTime: () => DAYS_UNTIL_AUTOMATIC_RECEIPT,
  getCustomerServiceInfo: () => ({ servicePhone: '400-000-1000', serviceTime: '周一至周五 9:00–18:00' }),
})
