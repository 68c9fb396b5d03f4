export interface ShopBanner {
  bannerImg: string
  bannerType: 'goods' | 'url'
  /** The id of the goods, or a URL. */
  bannerContent: string
}

/* Prices are in yuan. One yuan corresponds to one health bean. */

/**
 * Id of the goods that stand for lodging and meals at a training. The user can choose several specifications at once, but only
 * one of each, and can't pay with beans.
 */
export const LODGING_GOODS_ID = 105
/** The `addressId` if the user has no address. */
export const NO_ADDRESS_ID = -1
/** The value of `upShelf` for goods that are on sale. */
export const ON_SALE = 1
export const SKU_TYPE = { SINGLE: 1, SEVERAL: 2 } as const
/** The page on which the user has chosen the goods of an order. */
export const CHECKOUT_SOURCE = { GOODS_PAGE: 1, CART: 2 } as const
/** The value of `orderPlatform` for orders from a live room. */
export const LIVE_ROOM_PLATFORM = 2
/** The response code if the freight has changed since the order was confirmed. */
export const FREIGHT_CHANGED_CODE = 330035
export const ORDER_STATE = { CANCELED: 1, UNPAID: 2, PAID: 3, SHIPPED: 4, RECEIVED: 5, CLOSED: 6 } as const
/** The value of the filter `orderState` for orders in any state. */
export const ALL_ORDERS = -1

export interface GoodsCard {
  goodsId: number
  logoImage?: string
  goodsName?: string
  price?: number
  /** Contrary to its name, this is true while the goods are in stock. */
  sellOut?: boolean
}
export interface GoodsList {
  total?: number
  goodsMainList?: GoodsCard[]
}
export interface ShoppingMallPage extends GoodsList {
  /** If true, the page doesn't show the user's beans. */
  salesStatus?: boolean
  integral?: number
  shopCarCount?: number
  shopBannerList?: ShopBanner[]
}

export interface RegionNames {
  province?: string
  city?: string
  county?: string
}
export interface OrderAddress extends RegionNames {
  addressId: number
  name?: string
  phone?: string
  /** The street and number, without the region. */
  address?: string
}
export interface DeliveryAddress extends OrderAddress {
  /** 1 for the default address. */
  state?: number
  /** The codes have two digits for the province, four for the city, and six for the county. Parts that a region lacks are empty. */
  provinceCode?: number
  cityCode?: number | string
  countyCode?: number | string
}
/** An address in the address book. Here `address` also contains the region. */
export interface AddressRow {
  id: number
  name?: string
  phone?: string
  address?: string
  state?: number
}
export interface GoodsDeliveryAddress extends RegionNames {
  addressId: number
  shippingAddressName?: string
  shippingAddressPhone?: string
  address?: string
  ifDefault?: boolean
  isDelivery?: boolean
}

export interface GoodsFreight {
  isDelivery?: boolean
  deliveryCosts?: number | string
}
export interface GoodsDetailRecord extends GoodsFreight {
  /** Missing if the goods don't exist. */
  id?: number
  name?: string
  price?: number
  /** For goods with several specifications: the price, or its range, that is shown before the user has chosen one. */
  newPrice?: number | string
  skuType?: number
  skuId?: number
  goodsSku?: string
  upShelf?: number
  skuUpShelf?: number
  stock?: number
  imageList?: string[]
  remarksDetail?: string
  addressPojo?: OrderAddress
  shareTitle?: string
  shareIntroduction?: string
  shareImg?: string
}
export interface GoodsSku {
  goodsSkuId: number
  goodsSkuSpecification?: string
  goodsSkuPrice?: number
  goodsInventory?: number
  goodsSkuPicture?: string
}
export interface CustomerServiceInfo {
  servicePhone?: string
  serviceTime?: string
}

interface GoodsToBuy {
  goodsId: number
  goodsName?: string
  goodsSku?: string
  imageUrl?: string
  price: number
  buyNum: number
  stock: number
  upShelf?: number
}
export interface CartItem extends GoodsToBuy {
  id: number
}
export interface ConfirmedGoods extends GoodsToBuy {
  skuId: number
  enable?: boolean
  /** 0 for goods that need no delivery. */
  isPhysical?: number
  isDelivery?: boolean
}
export interface GoodsOrderConfirmation {
  goodsList?: ConfirmedGoods[]
  /** The user's beans. */
  integral?: number | string
  /** The price of the goods and the freight. */
  payablePrice: number | string
  deliveryCosts?: number
  addressPojo?: OrderAddress
}
export interface GoodsOrderReply {
  canDelivery?: boolean
  orderNO?: string
  orderId?: number
  /** The order is paid, because the user's beans were enough. */
  payState?: boolean
}

export interface ShopOrder {
  orderId: number
  orderNo: string
  orderState?: number
  /** The cash part of the price. */
  totalPrice?: number
  integral?: number
  goodsListBeanList?: Array<{
    goodsName?: string
    goodsSku?: string
    logoImage?: string
    number?: number
    price?: number
  }>
}
export interface ShopOrderList {
  total?: number
  orderList?: ShopOrder[]
}
export interface ShopOrderInfo {
  orderId: number
  orderNo: string
  orderState?: number
  /** The price of all goods. */
  totalPrice?: number
  freight?: number
  useIntegral?: number
  /** The cash part of the price, including the freight. */
  amountPrice?: number
  orderTime?: string
  payTime?: string
  payMethod?: string
  distributionMode?: string
  /** Tracking numbers, with "&" between them. */
  logisticsNo?: string
}
export interface ShopOrderDetail {
  orderInfo?: ShopOrderInfo
  addressInfo?: { consigneeName?: string; phone?: string; region?: string; detailAddress?: string }
  goodsInfoList?: Array<{
    goodsImage?: string
    goodsName?: string
    goodsSku?: string
    price?: number
    goodsNumber?: number
  }>
  /** The time that is left to pay: minutes, "&" and seconds. */
  expireTime?: string
}
