import {
  LODGING_GOODS,
  SKU_TYPE,
  type GoodsCard,
  type GoodsDetailRecord,
  type GoodsFreight,
} from '../../src/apis/records/shop'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import type { Database } from '../core/database'
import {
  getAddresses,
  findDeliveryAddress,
  calculateFreight,
  getOwnAddress,
  toOrderAddress,
  canDeliver,
  type Address,
} from '../database/shop/addresses'
import { createPastedHtml } from '../database/lessons/pastedHtml'
import { getCart } from './cart'
import {
  allGoods,
  findGoods,
  getGoods,
  getLowestPrice,
  formatPriceRange,
  getTotalStock,
  type Goods,
} from '../database/shop/goods'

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
const DAYS_TO_RECEIVE = 7

/** The goods in the shop. The lodging isn't among them, because it can be opened only from a ticket. */
const getListedGoods = (db: Database) => allGoods(db).filter(({ id, withdrawn }) => !withdrawn && id !== LODGING_GOODS)

const cardOf = (goods: Goods): Complete<GoodsCard> => ({
  goodsId: goods.id,
  logoImage: goods.pictures[0],
  goodsName: goods.name,
  price: getLowestPrice(goods) / 100,
  sellOut: getTotalStock(goods) > 0,
})

const delivery = (goods: Goods, to: Address | undefined): Complete<GoodsFreight> => ({
  isDelivery: canDeliver(goods, to),
  deliveryCosts: calculateFreight([goods], to) / 100,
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

const WITH_PASTED = 101
const description = ({ id, name, about, pictures, virtual }: Goods, origin: string) =>
  `<h3>${name}</h3><p>${about}</p><p><img src="${origin}${pictures[1]}" alt=""></p>` +
  `<p>${virtual ? '无需配送，支付后即可使用。' : '工作日 48 小时内发货。收到后如有破损，请联系客服。'}</p>` +
  `<p><img src="${origin}${pictures[2]}" alt=""></p>` +
  (id === WITH_PASTED ? createPastedHtml(origin) : '')

const NO_GOODS = {} as Complete<GoodsDetailRecord>

export default defineEndpoints({
  getShopInfo: ({ db, user, fields, origin }) => ({
    total: getListedGoods(db).length,
    goodsMainList: paginate(getListedGoods(db), fields.currentPage, fields.pageSize).map(cardOf),
    salesStatus: !user,
    integral: (user?.beans ?? 0) / 100,
    shopCarCount: user ? getCart(db, user.userId).length : 0,
    shopBannerList: [
      { bannerImg: '/static/banner/reading-1.png', bannerType: 'goods', bannerContent: '104' },
      { bannerImg: '/static/banner/family-1.png', bannerType: 'url', bannerContent: `${origin}/mall` },
    ],
  }),

  shopSearchLexicon: () => POPULAR_SEARCHES,

  getShopSearch: ({ db, fields }) => {
    const found = getListedGoods(db).filter(({ name }) => matchesQuery(name, fields.searchKey ?? ''))
    return { total: found.length, goodsMainList: found.map(cardOf) }
  },

  getGoodsInfo: (call) => {
    const to = findDeliveryAddress(call)
    const goods = findGoods(call.db, call.fields.goodsId)
    if (!goods) return NO_GOODS
    const [first] = goods.skus
    const onSale = goods.withdrawn ? 0 : 1
    return {
      id: goods.id,
      name: goods.name,
      price: first.price / 100,
      newPrice: formatPriceRange(goods),
      skuType: goods.skus.length > 1 ? SKU_TYPE.SEVERAL : SKU_TYPE.SINGLE,
      skuId: first.id,
      goodsSku: first.text,
      upShelf: onSale,
      skuUpShelf: onSale,
      stock: getTotalStock(goods),
      imageList: goods.pictures,
      remarksDetail: description(goods, call.origin),
      ...delivery(goods, to),
      addressPojo: toOrderAddress(to),
      shareTitle: goods.name,
      shareIntroduction: goods.about,
      shareImg: goods.pictures[0],
    }
  },

  getGoodsSpecification: ({ db, fields }) =>
    getGoods(db, fields.goodsId).skus.map((sku) => ({
      goodsSkuId: sku.id,
      goodsSkuSpecification: sku.text,
      goodsSkuPrice: sku.price / 100,
      goodsInventory: sku.stock,
      goodsSkuPicture: sku.picture,
    })),

  getGoodsExpressTemplate: (call) =>
    delivery(getGoods(call.db, call.fields.goodsId), getOwnAddress(call, call.fields.addressId)),

  getGoodsShippingAddress: ({ db, requireUser, fields }) =>
    getAddresses(db, requireUser().userId).map((one) => ({
      addressId: one.addressId,
      shippingAddressName: one.name,
      shippingAddressPhone: one.phone,
      province: one.province,
      city: one.city,
      county: one.county,
      address: one.address,
      ifDefault: one.state === 1,
      isDelivery: canDeliver(getGoods(db, fields.goodsId), one),
    })),

  getReceiveTime: () => DAYS_TO_RECEIVE,
  getCustomerServiceInfo: () => ({ servicePhone: '400-000-1000', serviceTime: '周一至周五 9:00–18:00' }),
})
