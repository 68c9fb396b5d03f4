/**
 * The goods and orders of the shop. Field names are the server's. "Integral" means health beans, with which users can
 * pay: one bean is worth one yuan. All prices are in yuan.
 *
 * The server calls a product "goods". Goods have one or several SKUs: variants, such as sizes, each with its own price
 * and stock.
 */

import type { CodeOf } from '@/utils/codes'
import type { OrderAddress } from './shopAddresses'

// Goods

/**
 * The id of a special product: room and meals at a training. The user can choose several SKUs of it at once, but only
 * one of each, and can't pay with beans.
 */
export const LODGING_GOODS_ID = 105

/** The value of `upShelf` and `skuUpShelf` for goods that are on sale. */
export const ON_SALE = 1

/** `skuType`: whether the goods have one SKU or several. */
export const SKU_TYPE = { SINGLE: 1, SEVERAL: 2 } as const

export interface GoodsCard {
  goodsId: number
  logoImage?: string
  goodsName?: string
  price?: number
  /** Contrary to its name, whether the goods are in stock. */
  sellOut?: boolean
}

export interface GoodsList {
  total?: number
  goodsMainList?: GoodsCard[]
}

export interface ShoppingMallPage extends GoodsList {
  /** True if the page must not show the user's beans. */
  salesStatus?: boolean
  /** The user's beans. */
  integral?: number
  /** The number of rows in the user's cart. */
  shopCarCount?: number
  shopBannerList?: ShopBanner[]
}

export interface ShopBanner {
  bannerImg: string
  bannerType: 'goods' | 'url'
  /** The id of the goods, or a URL. */
  bannerContent: string
}

/** Whether the goods can be delivered to an address, and what that costs. */
export interface GoodsFreight {
  /** Whether the goods can be delivered to the address. */
  isDelivery?: boolean
  deliveryCosts?: number | string
}

/** The page of a product. The freight is for `addressPojo`, the address that the server has chosen. */
export interface GoodsDetailRecord extends GoodsFreight {
  /** Missing if the goods don't exist. */
  id?: number
  name?: string
  /** Only for goods with a single SKU. */
  price?: number
  /** For goods with several SKUs: the price, or its range, that is shown before the user has chosen one. */
  newPrice?: number | string
  skuType?: CodeOf<typeof SKU_TYPE>
  /** Only for goods with a single SKU. */
  skuId?: number
  /** Only for goods with a single SKU: its name. */
  goodsSku?: string
  /** `ON_SALE` if the goods are on sale. */
  upShelf?: number
  /** `ON_SALE` if the single SKU is on sale. */
  skuUpShelf?: number
  stock?: number
  imageList?: string[]
  /** HTML. */
  remarksDetail?: string
  addressPojo?: OrderAddress
  shareTitle?: string
  shareIntroduction?: string
  shareImg?: string
}

export interface GoodsSku {
  goodsSkuId: number
  /** The name, such as "小号 25cm". */
  goodsSkuSpecification?: string
  goodsSkuPrice?: number
  /** The stock. */
  goodsInventory?: number
  goodsSkuPicture?: string
}

export interface CustomerServiceInfo {
  servicePhone?: string
  serviceTime?: string
}

// From the cart to an order

/** `type` of a confirmation and `orderType` of an order: on which page the user has chosen the goods. */
export const CHECKOUT_SOURCE = { GOODS_PAGE: 1, CART: 2 } as const

/** The value of `orderPlatform` for orders of users who came from a live room. */
export const LIVE_ROOM_PLATFORM = 2

/** The response code if the freight has changed since the user has seen it. */
export const FREIGHT_CHANGED_CODE = 330035

interface GoodsToBuy {
  goodsId: number
  goodsName?: string
  /** The name of the SKU. */
  goodsSku?: string
  imageUrl?: string
  price: number
  /** The quantity. */
  buyNum: number
  stock: number
  upShelf?: number
}

/** A row of the cart. */
export interface CartItem extends GoodsToBuy {
  /** The id of the row in the cart. */
  id: number
}

/** Goods on the page where the user confirms the order. */
export interface ConfirmedGoods extends GoodsToBuy {
  skuId: number
  /** False if the goods can't be bought now. */
  enable?: boolean
  /** 0 for goods that need no delivery. */
  isPhysical?: number
  isDelivery?: boolean
}

/** What the user confirms before the order. */
export interface GoodsOrderConfirmation {
  goodsList?: ConfirmedGoods[]
  /** The user's beans. */
  integral?: number | string
  /** The price of the goods plus the freight, before the user spends any beans. */
  payablePrice: number | string
  deliveryCosts?: number
  addressPojo?: OrderAddress
}

/** The response to an order. */
export interface PlacedOrder {
  /** False if the address is out of reach. Then there is no order. */
  canDelivery?: boolean
  orderNO?: string
  orderId?: number
  /** True if the user's beans covered the whole price, so there is nothing left to pay. */
  payState?: boolean
}

// Orders

/**
 * `CANCELED`: the user has canceled the unpaid order. `CLOSED`: the server has closed it, for example because it
 * expired.
 */
export const ORDER_STATE = { CANCELED: 1, UNPAID: 2, PAID: 3, SHIPPED: 4, RECEIVED: 5, CLOSED: 6 } as const

/** The value of the filter `orderState` for orders in any state. */
export const ALL_ORDERS = -1

/** An order in the list of orders. */
export interface ShopOrder {
  orderId: number
  orderNo: string
  orderState?: CodeOf<typeof ORDER_STATE>
  /** Only the part of the price that is paid in cash. */
  totalPrice?: number
  /** The part of the price that is paid with beans. */
  integral?: number
  /** The goods. This "bean" is a Java object, and not a health bean. */
  goodsListBeanList?: OrderedGoods[]
}

interface OrderedGoods {
  goodsName?: string
  goodsSku?: string
  logoImage?: string
  /** The quantity. */
  number?: number
  price?: number
}

export interface ShopOrderList {
  total?: number
  orderList?: ShopOrder[]
}

/** An order on its own page. */
export interface OrderSummary {
  orderId: number
  orderNo: string
  orderState?: CodeOf<typeof ORDER_STATE>
  /** The price of all goods, without the freight. It includes what was paid with beans, unlike in `ShopOrder`. */
  totalPrice?: number
  freight?: number
  /** The part of the price that is paid with beans. */
  useIntegral?: number
  /** The part that is paid in cash, including the freight. */
  amountPrice?: number
  orderTime?: string
  payTime?: string
  payMethod?: string
  distributionMode?: string
  /** Tracking numbers, with "&" between them. */
  logisticsNo?: string
}

export interface ShopOrderDetail {
  orderInfo?: OrderSummary
  addressInfo?: { consigneeName?: string; phone?: string; region?: string; detailAddress?: string }
  goodsInfoList?: Array<{
    goodsImage?: string
    goodsName?: string
    goodsSku?: string
    price?: number
    goodsNumber?: number
  }>
  /** The time that is left to pay: minutes, "&" and seconds, such as `14&59`. */
  expireTime?: string
}

// The platform's names for these types.
export type { PlacedOrder as GoodsOrderReply, OrderSummary as ShopOrderInfo }
