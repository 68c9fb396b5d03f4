import { endpoint } from './endpoint'
import type { RegionList } from './records/regions'

export const getCartList = endpoint('/vlmr/web/shop/v1.0/getCartList')
export const delCartGoods = endpoint('/vlmr/web/shop/v1.0/delCartGoods')
export const getGoodsInfo = endpoint('/vlmr/web/shop/v1.0/getGoodsInfo')
export const getReceiveTime = endpoint('/vlmr/web/shop/v1.0/getReceiveTime')
export const addGoodsToCart = endpoint('/vlmr/web/shop/v1.0/addGoodsToCart')
export const updateCartGoods = endpoint('/vlmr/web/shop/v1.0/updateCartGoods')
export const saveAddress = endpoint('/vlmr/web/shop/v1.0/saveAddress')
export const deleteAddress = endpoint('/vlmr/web/shop/v1.0/deleteAddress')
export const getAddress = endpoint('/vlmr/web/shop/v1.0/getAddress')
export const getAddressList = endpoint('/vlmr/web/shop/v1.0/getAddressList')
export const getDefaultAddress = endpoint('/vlmr/web/shop/v1.0/getDefaultAddress')
export const getOrderList = endpoint('/vlmr/web/shop/v1.0/getOrderList')
export const deleteOrder = endpoint('/vlmr/web/shop/v1.0/deleteOrder')
export const cancelOrder = endpoint('/vlmr/web/shop/v1.0/cancelOrder')
export const confirmReceipt = endpoint('/vlmr/web/shop/v1.0/confirmReceipt')
export const generateGoodsOrder = endpoint('/vlmr/web/shop/v1.0/generateGoodsOrder')
export const getOrderDetail = endpoint('/vlmr/web/shop/v1.0/getOrderDetail')

export const getGoodsShippingAddress = endpoint('/vlmr/web/shop/getGoodsShippingAddress')
export const getGoodsExpressTemplate = endpoint('/vlmr/web/shop/getGoodsExpressTemplate')
export const getGoodsSpecification = endpoint('/vlmr/web/shop/getGoodsSpecification')
export const getConfirmAnOrderTemplate = endpoint('/vlmr/web/shop/getConfirmAnOrderTemplate')
export const getProvincesList = endpoint<RegionList>('/vlmr/web/shop/getProvincesList')
export const getCustomerServiceInfo = endpoint('/vlmr/web/shop/getCustomerServiceInfo')

export const getShopInfo = endpoint('/vlmr/web/shop/v1.0/getShoppingMall')
export const shopSearchLexicon = endpoint('/vlmr/web/shop/v1.0/getShoppingSearchLexicon')
export const getShopSearch = endpoint('/vlmr/web/shop/v1.0/getShoppingSearch')

export const confirmGoodsOrderAnywhere = endpoint('/vlmr/web/shop/v1.0/confirmGoodsOrder')
