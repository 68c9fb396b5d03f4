/** Endpoints for the shop: goods, cart, addresses and orders. */

import { endpoint } from './endpoint'
import type {
  AddressRow,
  CartItem,
  CustomerServiceInfo,
  DeliveryAddress,
  GoodsDeliveryAddress,
  GoodsDetailRecord,
  GoodsFreight,
  GoodsList,
  GoodsOrderConfirmation,
  GoodsOrderReply,
  GoodsSku,
  ShopOrderDetail,
  ShopOrderList,
  ShoppingMallPage,
} from './records/shop'

export const saveAddress = endpoint<{ addressId: number }>('/vlmr/web/shop/v1.0/saveAddress')
export const deleteAddress = endpoint('/vlmr/web/shop/v1.0/deleteAddress')
export const getAddress = endpoint<DeliveryAddress>('/vlmr/web/shop/v1.0/getAddress')
export const getAddressList = endpoint<AddressRow[] | null>('/vlmr/web/shop/v1.0/getAddressList')
export const getDefaultAddress = endpoint<DeliveryAddress | null>('/vlmr/web/shop/v1.0/getDefaultAddress')

export const getCartList = endpoint<CartItem[] | null>('/vlmr/web/shop/v1.0/getCartList')
export const delCartGoods = endpoint('/vlmr/web/shop/v1.0/delCartGoods')
export const addGoodsToCart = endpoint<boolean>('/vlmr/web/shop/v1.0/addGoodsToCart')
export const updateCartGoods = endpoint('/vlmr/web/shop/v1.0/updateCartGoods')

export const generateGoodsOrder = endpoint<GoodsOrderReply>('/vlmr/web/shop/v1.0/generateGoodsOrder')
export const getConfirmAnOrderTemplate = endpoint<GoodsOrderConfirmation>('/vlmr/web/shop/getConfirmAnOrderTemplate')
export const confirmGoodsOrderAnywhere = endpoint<GoodsOrderConfirmation>('/vlmr/web/shop/v1.0/confirmGoodsOrder')

export const getGoodsInfo = endpoint<GoodsDetailRecord>('/vlmr/web/shop/v1.0/getGoodsInfo')
export const getReceiveTime = endpoint<number>('/vlmr/web/shop/v1.0/getReceiveTime')
export const getGoodsShippingAddress = endpoint<GoodsDeliveryAddress[] | null>('/vlmr/web/shop/getGoodsShippingAddress')
export const getGoodsExpressTemplate = endpoint<GoodsFreight>('/vlmr/web/shop/getGoodsExpressTemplate')
export const getGoodsSpecification = endpoint<GoodsSku[] | null>('/vlmr/web/shop/getGoodsSpecification')
export const getCustomerServiceInfo = endpoint<CustomerServiceInfo>('/vlmr/web/shop/getCustomerServiceInfo')
export const getShopInfo = endpoint<ShoppingMallPage>('/vlmr/web/shop/v1.0/getShoppingMall')
export const shopSearchLexicon = endpoint<string[]>('/vlmr/web/shop/v1.0/getShoppingSearchLexicon')
export const getShopSearch = endpoint<GoodsList>('/vlmr/web/shop/v1.0/getShoppingSearch')

export const getOrderList = endpoint<ShopOrderList>('/vlmr/web/shop/v1.0/getOrderList')
export const deleteOrder = endpoint<boolean>('/vlmr/web/shop/v1.0/deleteOrder')
export const cancelOrder = endpoint<boolean>('/vlmr/web/shop/v1.0/cancelOrder')
export const confirmReceipt = endpoint<boolean>('/vlmr/web/shop/v1.0/confirmReceipt')
export const getOrderDetail = endpoint<ShopOrderDetail>('/vlmr/web/shop/v1.0/getOrderDetail')
