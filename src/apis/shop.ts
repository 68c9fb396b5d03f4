import { POST, type Fields } from '@/apis/http'

export const getCartList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/getCartList', body)
export const delCartGoods = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/delCartGoods', body)
export const getGoodsInfo = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/getGoodsInfo', body)
export const getReceiveTime = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/getReceiveTime', body)
export const addGoodsToCart = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/addGoodsToCart', body)
export const updateCartGoods = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/updateCartGoods', body)
export const saveAddress = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/saveAddress', body)
export const deleteAddress = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/deleteAddress', body)
export const getAddress = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/getAddress', body)
export const getAddressList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/getAddressList', body)
export const getDefaultAddress = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/getDefaultAddress', body)
export const getOrderList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/getOrderList', body)
export const deleteOrder = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/deleteOrder', body)
export const cancelOrder = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/cancelOrder', body)
export const confirmReceipt = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/confirmReceipt', body)
export const generateGoodsOrder = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/shop/v1.0/generateGoodsOrder', body)
export const getOrderDetail = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/getOrderDetail', body)

export const getGoodsShippingAddress = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/shop/getGoodsShippingAddress', body)
export const getGoodsExpressTemplate = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/shop/getGoodsExpressTemplate', body)
export const getGoodsSpecification = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/shop/getGoodsSpecification', body)
export const getConfirmAnOrderTemplate = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/shop/getConfirmAnOrderTemplate', body)
export const getProvincesList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/getProvincesList', body)
export const getCustomerServiceInfo = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/shop/getCustomerServiceInfo', body)

export const getShopInfo = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/getShoppingMall', body)
export const shopSearchLexicon = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/shop/v1.0/getShoppingSearchLexicon', body)
export const getShopSearch = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/shop/v1.0/getShoppingSearch', body)
