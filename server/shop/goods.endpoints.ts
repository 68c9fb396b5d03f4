import {
  LODGING_GOODS_ID,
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
  getAddresses,
  getOwnAddress,
  toOrderAddress,
  type Address,
} from '../database/shop/addresses'
import { calculateFreightCents, canDeliver } from '../database/shop/delivery'
import {
  getAllGoods,
  findGoods,
  formatPriceRange,
  getGoods,
  getLowestPriceCents,
  getTotalStock,
  type Goods,
} from '../database/shop/goods'
import { getCart } from './cart'

/**
 * The shop, in which the app's users buy goods for their family: its home page, the search, and the page of a product.
 */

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
const PICTURE_BOOKS_ID = '104'
const DAYS_UNTIL_AUTOMATIC_RECEIPT = 7

/** The goods that users find in the shop. Only the tickets for trainings lead to the lodging. */
const getListedGoods = (db: Database) =>
  getAllGoods(db).filter(({ id, isWithdrawn }) => !isWithdrawn && id !== LODGING_GOODS_ID)

const toGoodsCard = (goods: Goods): Complete<GoodsCard> => ({
  goodsId: goods.id,
  logoImage: goods.pictures[0],
  goodsName: goods.name,
  price: getLowestPriceCents(goods) / 100,
  sellOut: getTotalStock(goods) > 0, // Contrary to its name, this is true while the goods are in stock.
})

const toDeliveryFields = (goods: Goods, address: Address | undefined): Complete<GoodsFreight> => ({
  isDelivery: canDeliver(goods, address),
  deliveryCosts: calculateFreightCents([goods], address) / 100,
})

/** The name has to contain all characters of the query in this order, so that "儿童牙刷" finds "儿童软毛牙刷". */
function matchesQuery(name: string, query: string): boolean {
  let position = -1
  for (const character of query) {
    position = name.indexOf(character, position + 1)
    if (position < 0) return false
  }
  return true
}

/** The description of these goods contains HTML that an editor has pasted from another site. */
const GOODS_ID_WITH_PASTED_HTML = 101

const createDescriptionHtml = ({ id, name, description, pictures, isVirtual }: Goods, origin: string) =>
  [
    `<h3>${name}</h3><p>${description}</p><p><img src="${origin}${pictures[1]}" alt=""></p>`,
    `<p>${isVirtual ? '无需配送，支付后即可使用。' : '工作日 48 小时内发货。收到后如有破损，请联系客服。'}</p>`,
    `<p><img src="${origin}${pictures[2]}" alt=""></p>`,
    id === GOODS_ID_WITH_PASTED_HTML ? createPastedHtml(origin) : '',
  ].join('')

/** The platform sends an empty record if the goods don't exist. */
const NO_GOODS = {} as Complete<GoodsDetailRecord>

export default defineEndpoints({
  getShopInfo: ({ db, user, fields, origin }) => ({
    total: getListedGoods(db).length,
    goodsMainList: paginate(getListedGoods(db), fields.currentPage, fields.pageSize).map(toGoodsCard),
    salesStatus: !user, // If true, the page doesn't show the user's beans.
    integral: (user?.beans ?? 0) / 100,
    shopCarCount: user ? getCart(db, user.userId).length : 0,
    shopBannerList: [
      { bannerImg: '/static/banner/reading-1.png', bannerType: 'goods', bannerContent: PICTURE_BOOKS_ID },
      { bannerImg: '/static/banner/family-1.png', bannerType: 'url', bannerContent: `${origin}/mall` },
    ],
  }),

  /** The searches that the app suggests. */
  shopSearchLexicon: () => POPULAR_SEARCHES,

  getShopSearch: ({ db, fields }) => {
    const matches = getListedGoods(db).filter(({ name }) => matchesQuery(name, fields.searchKey ?? ''))
    return { total: matches.length, goodsMainList: matches.map(toGoodsCard) }
  },

  getGoodsInfo: (call) => {
    const address = findDeliveryAddress(call)
    const goods = findGoods(call.db, call.fields.goodsId)
    if (!goods) return NO_GOODS
    const [firstSku] = goods.skus
    const upShelf = goods.isWithdrawn ? 0 : 1
    return {
      id: goods.id,
      name: goods.name,
      price: firstSku.priceCents / 100,
      newPrice: formatPriceRange(goods),
      skuType: goods.skus.length > 1 ? SKU_TYPE.SEVERAL : SKU_TYPE.SINGLE,
      skuId: firstSku.id,
      goodsSku: firstSku.name,
      upShelf,
      skuUpShelf: upShelf,
      stock: getTotalStock(goods),
      imageList: goods.pictures,
      remarksDetail: createDescriptionHtml(goods, call.origin),
      ...toDeliveryFields(goods, address),
      addressPojo: toOrderAddress(address),
      shareTitle: goods.name,
      shareIntroduction: goods.description,
      shareImg: goods.pictures[0],
    }
  },

  /** The variants of a product, such as sizes. */
  getGoodsSpecification: ({ db, fields }) =>
    getGoods(db, fields.goodsId).skus.map((sku) => ({
      goodsSkuId: sku.id,
      goodsSkuSpecification: sku.name,
      goodsSkuPrice: sku.priceCents / 100,
      goodsInventory: sku.stock,
      goodsSkuPicture: sku.picture,
    })),

  /** Whether the shop delivers a product to an address, and what that costs. */
  getGoodsExpressTemplate: (call) => {
    const { db, fields } = call
    return toDeliveryFields(getGoods(db, fields.goodsId), getOwnAddress(call, fields.addressId))
  },

  getGoodsShippingAddress: ({ db, requireUser, fields }) => {
    const goods = getGoods(db, fields.goodsId)
    return getAddresses(db, requireUser().userId).map((address) => ({
      addressId: address.addressId,
      shippingAddressName: address.name,
      shippingAddressPhone: address.phone,
      province: address.province,
      city: address.city,
      county: address.county,
      address: address.address,
      ifDefault: address.isDefault,
      isDelivery: canDeliver(goods, address),
    }))
  },

  getReceiveTime: () => DAYS_UNTIL_AUTOMATIC_RECEIPT,
  getCustomerServiceInfo: () => ({ servicePhone: '400-000-1000', serviceTime: '周一至周五 9:00–18:00' }),
})
