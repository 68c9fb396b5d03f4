export interface ShopBanner {
  bannerImg: string
  bannerType: 'goods' | 'url'
  /** The goods' id, or the link. */
  bannerContent: string
}

/* Prices are yuan, and one yuan is one health bean. */

/** The lodging and meals of training tickets: several specifications at once, one of each, never for beans. */
export const LODGING_GOODS = 105
/** The `addressId` of a member who has no address. */
export const NO_ADDRESS = -1
/** `upShelf` of what is on sale. */
export const ON_SALE = 1
export const SKU_TYPE = { SINGLE: 1, SEVERAL: 2 } as const
/** Where an order was put together. */
export const BOUGHT_FROM = { GOODS: 1, CART: 2 } as const
/** `orderPlatform` of the orders from a live room. */
export const LIVE_PLATFORM = 2
/** The code for an order whose freight isn't the server's any more. */
export const FREIGHT_CHANGED = 330035
export const ORDER_STATE = { CANCELLED: 1, UNPAID: 2, PAID: 3, SENT: 4, RECEIVED: 5, CLOSED: 6 } as const
/** The order list's filter that lets every state through. */
export const ALL_ORDERS = -1

export interface GoodsCard {
  goodsId: number
  logoImage?: string
  goodsName?: string
  price?: number
  /** Against its name: true while there is some left. */
  sellOut?: boolean
}
export interface GoodsList {
  total?: number
  goodsMainList?: GoodsCard[]
}
export interface ShoppingMallPage extends GoodsList {
  /** True hides the member's beans. */
  salesStatus?: boolean
  integral?: number
  shopCarCount?: number
  shopBannerList?: ShopBanner[]
}

export interface Place {
  province?: string
  city?: string
  county?: string
}
export interface OrderAddress extends Place {
  addressId: number
  name?: string
  phone?: string
  /** Street and house. */
  address?: string
}
export interface DeliveryAddress extends OrderAddress {
  /** 1 for the default address. */
  state?: number
  /** Two digits, four digits, and the county's whole code. What the region lacks is empty. */
  provinceCode?: number
  cityCode?: number | string
  countyCode?: number | string
}
/** A row of the address book; its `address` names the region too. */
export interface AddressRow {
  id: number
  name?: string
  phone?: string
  address?: string
  state?: number
}
export interface GoodsDeliveryAddress extends Place {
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
  /** Missing where there are no such goods. */
  id?: number
  name?: string
  price?: number
  /** The price of goods with several specifications, before one is chosen. */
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
  /** The member's beans. */
  integral?: number | string
  /** Goods and freight. */
  payablePrice: number | string
  deliveryCosts?: number
  addressPojo?: OrderAddress
}
export interface GoodsOrderReply {
  canDelivery?: boolean
  orderNO?: string
  orderId?: number
  /** The beans have paid all of it. */
  payState?: boolean
}

export interface ShopOrder {
  orderId: number
  orderNo: string
  orderState?: number
  /** The cash part. */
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
  /** The goods' total. */
  totalPrice?: number
  freight?: number
  useIntegral?: number
  /** The cash part, with the freight. */
  amountPrice?: number
  orderTime?: string
  payTime?: string
  payMethod?: string
  distributionMode?: string
  /** Joined by "&". */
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
  /** The time left to pay: minutes, "&", seconds. */
  expireTime?: string
}
