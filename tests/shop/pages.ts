/** The pages of the shop. `tests/everyPage` opens each of them. */

import { CHECKOUT_SOURCE } from '../../src/apis/records/shop.ts'
import { definePages } from '../support/definePages.ts'
import { HANGZHOU, TEDDY_BEAR, UNPAID_ORDER_ID } from './seedData.ts'

/** The only page of the shop's website that the mock server has. */
const WEBSITE_PATH = '/mall'

export default definePages([
  {
    path: '/pages/grow/shopWebView/ShopWebView',
    expectedText: '家庭好物馆',
    localStorage: (_, origin) => ({ shopLinkUrl: origin + WEBSITE_PATH }),
  },
  { path: '/pages/shop/Shop', expectedText: '晚安小熊' },
  {
    path: '/pages/shoping/shopSearch/ShopSearch',
    localStorage: { shopHistory: ['绘本', '牙刷'] },
    expectedText: '清空全部',
  },
  { path: `/pages/shoping/shopDetail/ShopDetail?id=${TEDDY_BEAR.goodsId}`, expectedText: HANGZHOU.region },
  {
    path: '/pages/shoping/shopDetail/components/PictureShow',
    localStorage: { picture: ['/static/goods/kite-1.png', '/static/goods/kite-2.png'] },
    expectedText: '1/2',
  },
  { path: '/pages/shoping/shopCart/ShopCart', expectedText: '共4件商品' },
  {
    path: '/pages/shoping/placeOrders/PlaceOrders',
    // An order from the cart. `skuIds` contains the ids of the cart's rows.
    localStorage: { GoodsOrderInfos: { type: CHECKOUT_SOURCE.CART, skuIds: '4,3', goodsNums: '' } },
    expectedText: '差价支付',
  },
  { path: `/pages/shoping/address/Address?state=edit&&id=${HANGZHOU.addressId}`, expectedText: HANGZHOU.region },
  { path: '/pages/shoping/order/Order', expectedText: '待付款' },
  { path: `/pages/shoping/orderDetail/OrderDetail?orderId=${UNPAID_ORDER_ID}`, expectedText: '秒后自动关闭' },
])
