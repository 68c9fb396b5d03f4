/** Endpoints for the shop: goods, cart, addresses and orders. The names are the platform's: see `endpoint.ts`. */

import { endpoint } from './endpoint'
import type {
  CartItem,
  CustomerServiceInfo,
  GoodsDetailRecord,
  GoodsFreight,
  GoodsList,
  GoodsOrderConfirmation,
  PlacedOrder,
  GoodsSku,
  ShopOrderDetail,
  ShopOrderList,
  ShoppingMallPage,
} from './records/shop'
import type { AddressBookRow, DeliveryAddress, GoodsDeliveryAddress } from './records/shopAddresses'

// Goods

/** The shop's first page. */
export const getShopInfo = endpoint<ShoppingMallPage>('/vlmr/web/shop/v1.0/getShoppingMall')
/** The searches that the app suggests. */
export const shopSearchLexicon = endpoint<string[]>('/vlmr/web/shop/v1.0/getShoppingSearchLexicon')
export const getShopSearch = endpoint<GoodsList>('/vlmr/web/shop/v1.0/getShoppingSearch')
export const getGoodsInfo = endpoint<GoodsDetailRecord>('/vlmr/web/shop/v1.0/getGoodsInfo')
/** The variants of a product, such as sizes. */
export const getGoodsSpecification = endpoint<GoodsSku[] | null>('/vlmr/web/shop/getGoodsSpecification')
/** The user's addresses, and whether the product can be delivered there. */
export const getGoodsShippingAddress = endpoint<GoodsDeliveryAddress[] | null>('/vlmr/web/shop/getGoodsShippingAddress')
/** Whether the product can be delivered to one address, and for how much. */
export const getGoodsExpressTemplate = endpoint<GoodsFreight>('/vlmr/web/shop/getGoodsExpressTemplate')
export const getCustomerServiceInfo = endpoint<CustomerServiceInfo>('/vlmr/web/shop/getCustomerServiceInfo')

// Cart

export const getCartList = endpoint<CartItem[] | null>('/vlmr/web/shop/v1.0/getCartList')
export const addGoodsToCart = endpoint<boolean>('/vlmr/web/shop/v1.0/addGoodsToCart')
/** Changes quantities. */
export const updateCartGoods = endpoint('/vlmr/web/shop/v1.0/updateCartGoods')
export const delCartGoods = endpoint('/vlmr/web/shop/v1.0/delCartGoods')

// Addresses

export const getAddressList = endpoint<AddressBookRow[] | null>('/vlmr/web/shop/v1.0/getAddressList')
export const getAddress = endpoint<DeliveryAddress>('/vlmr/web/shop/v1.0/getAddress')
export const getDefaultAddress = endpoint<DeliveryAddress | null>('/vlmr/web/shop/v1.0/getDefaultAddress')
export const saveAddress = endpoint<{ addressId: number }>('/vlmr/web/shop/v1.0/saveAddress')
export const deleteAddress = endpoint('/vlmr/web/shop/v1.0/deleteAddress')

// Orders

/** What the user confirms before they order: the goods and the costs. */
export const getConfirmAnOrderTemplate = endpoint<GoodsOrderConfirmation>('/vlmr/web/shop/getConfirmAnOrderTemplate')
/** The same for a user who hasn't chosen a delivery address yet. */
export const confirmGoodsOrderAnywhere = endpoint<GoodsOrderConfirmation>('/vlmr/web/shop/v1.0/confirmGoodsOrder')
export const generateGoodsOrder = endpoint<PlacedOrder>('/vlmr/web/shop/v1.0/generateGoodsOrder')
export const getOrderList = endpoint<ShopOrderList>('/vlmr/web/shop/v1.0/getOrderList')
export const getOrderDetail = endpoint<ShopOrderDetail>('/vlmr/web/shop/v1.0/getOrderDetail')
export const cancelOrder = endpoint<boolean>('/vlmr/web/shop/v1.0/cancelOrder')
/** Removes a canceled order from the list. */
export const deleteOrder = endpoint<boolean>('/vlmr/web/shop/v1.0/deleteOrder')
export const confirmReceipt = endpoint<boolean>('/vlmr/web/shop/v1.0/confirmReceipt')
/** The number of days after which an order counts as received. */
export const getReceiveTime = endpoint<number>('/vlmr/web/shop/v1.0/getReceiveTime')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  getGoodsExpressTemplate as getFreight,
  getReceiveTime as getDaysUntilReceived,
  shopSearchLexicon as getSuggestedSearches,
}
