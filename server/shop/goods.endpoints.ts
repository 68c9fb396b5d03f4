import {
  LODGING_GOODS,
  SKU_TYPE,
  type GoodsCard,
  type GoodsDetailRecord,
  type GoodsFreight,
} from '../../src/apis/records/shop'
import { family, pageOf, type Said } from '../core/family'
import type { World } from '../core/world'
import {
  addressesOf,
  addressFor,
  freightOf,
  myAddress,
  orderAddress,
  reaches,
  type Address,
} from '../world/shop/addresses'
import { pasted } from '../world/lessons/content'
import { cartOf } from './cart'
import { allGoods, findGoods, goodsOf, lowestPrice, priceRange, stockOf, type Goods } from '../world/shop/goods'

const HOT_WORDS = ['儿童牙刷', '儿童耳机', '儿童足球', '晚安绘本', '晚安小熊', '餐盘', '书包', '水杯', '亲子', '蜡笔']
const DAYS_TO_RECEIVE = 7

/** The lodging is reached from a ticket only. */
const onShow = (world: World) => allGoods(world).filter(({ id, withdrawn }) => !withdrawn && id !== LODGING_GOODS)

const cardOf = (goods: Goods): Said<GoodsCard> => ({
  goodsId: goods.id,
  logoImage: goods.pictures[0],
  goodsName: goods.name,
  price: lowestPrice(goods) / 100,
  sellOut: stockOf(goods) > 0,
})

const delivery = (goods: Goods, to: Address | undefined): Said<GoodsFreight> => ({
  isDelivery: reaches(goods, to),
  deliveryCosts: freightOf([goods], to) / 100,
})

/** The word's letters in their order, so that "儿童牙刷" finds "儿童软毛牙刷". */
function fits(name: string, word: string): boolean {
  let at = -1
  return [...word].every((letter) => (at = name.indexOf(letter, at + 1)) >= 0)
}

const WITH_PASTED = 101
const description = ({ id, name, about, pictures, virtual }: Goods, origin: string) =>
  `<h3>${name}</h3><p>${about}</p><p><img src="${origin}${pictures[1]}" alt=""></p>` +
  `<p>${virtual ? '无需配送，支付后即可使用。' : '工作日 48 小时内发货。收到后如有破损，请联系客服。'}</p>` +
  `<p><img src="${origin}${pictures[2]}" alt=""></p>` +
  (id === WITH_PASTED ? pasted(origin) : '')

const NO_GOODS = {} as Said<GoodsDetailRecord>

export default family({
  getShopInfo: ({ world, member, fields, origin }) => ({
    total: onShow(world).length,
    goodsMainList: pageOf(onShow(world), fields.currentPage, fields.pageSize).map(cardOf),
    salesStatus: !member,
    integral: (member?.beans ?? 0) / 100,
    shopCarCount: member ? cartOf(world, member.userId).length : 0,
    shopBannerList: [
      { bannerImg: '/static/banner/reading-1.png', bannerType: 'goods', bannerContent: '104' },
      { bannerImg: '/static/banner/family-1.png', bannerType: 'url', bannerContent: `${origin}/mall` },
    ],
  }),

  shopSearchLexicon: () => HOT_WORDS,

  getShopSearch: ({ world, fields }) => {
    const found = onShow(world).filter(({ name }) => fits(name, fields.searchKey ?? ''))
    return { total: found.length, goodsMainList: found.map(cardOf) }
  },

  getGoodsInfo: (call) => {
    const to = addressFor(call)
    const goods = findGoods(call.world, call.fields.goodsId)
    if (!goods) return NO_GOODS
    const [first] = goods.skus
    const onSale = goods.withdrawn ? 0 : 1
    return {
      id: goods.id,
      name: goods.name,
      price: first.price / 100,
      newPrice: priceRange(goods),
      skuType: goods.skus.length > 1 ? SKU_TYPE.SEVERAL : SKU_TYPE.SINGLE,
      skuId: first.id,
      goodsSku: first.text,
      upShelf: onSale,
      skuUpShelf: onSale,
      stock: stockOf(goods),
      imageList: goods.pictures,
      remarksDetail: description(goods, call.origin),
      ...delivery(goods, to),
      addressPojo: orderAddress(to),
      shareTitle: goods.name,
      shareIntroduction: goods.about,
      shareImg: goods.pictures[0],
    }
  },

  getGoodsSpecification: ({ world, fields }) =>
    goodsOf(world, fields.goodsId).skus.map((sku) => ({
      goodsSkuId: sku.id,
      goodsSkuSpecification: sku.text,
      goodsSkuPrice: sku.price / 100,
      goodsInventory: sku.stock,
      goodsSkuPicture: sku.picture,
    })),

  getGoodsExpressTemplate: (call) =>
    delivery(goodsOf(call.world, call.fields.goodsId), myAddress(call, call.fields.addressId)),

  getGoodsShippingAddress: ({ world, me, fields }) =>
    addressesOf(world, me().userId).map((one) => ({
      addressId: one.addressId,
      shippingAddressName: one.name,
      shippingAddressPhone: one.phone,
      province: one.province,
      city: one.city,
      county: one.county,
      address: one.address,
      ifDefault: one.state === 1,
      isDelivery: reaches(goodsOf(world, fields.goodsId), one),
    })),

  getReceiveTime: () => DAYS_TO_RECEIVE,
  getCustomerServiceInfo: () => ({ servicePhone: '400-000-1000', serviceTime: '周一至周五 9:00–18:00' }),
})
