import { pageList } from '../support/pageList.ts'

const GOODS = '/pages/shoping/shopDetail/ShopDetail'
const CONFIRM = '/pages/shoping/placeOrders/PlaceOrders'
const ORDER = '/pages/shoping/orderDetail/OrderDetail'

export default pageList([
  {
    path: '/pages/grow/shopWebView/ShopWebView',
    expectedText: '家庭好物馆',
    localStorage: (_, origin) => ({ shopLinkUrl: `${origin}/mall` }),
  },
  { path: '/pages/shop/Shop', expectedText: '晚安小熊' },
  {
    path: '/pages/shoping/shopSearch/ShopSearch',
    localStorage: { shopHistory: ['绘本', '牙刷'] },
    expectedText: '清空全部',
  },
  { path: `${GOODS}?id=101`, expectedText: '浙江省杭州市西湖区' },
  {
    path: '/pages/shoping/shopDetail/components/PictureShow',
    localStorage: { picture: ['/static/goods/kite-1.png', '/static/goods/kite-2.png'] },
    expectedText: '1/2',
  },
  { path: '/pages/shoping/shopCart/ShopCart', expectedText: '共4件商品' },
  {
    path: CONFIRM,
    localStorage: { GoodsOrderInfos: { type: 2, skuIds: '4,3', goodsNums: '' } },
    expectedText: '差价支付',
  },
  { path: '/pages/shoping/address/Address?state=edit&&id=1', expectedText: '浙江省杭州市西湖区' },
  { path: '/pages/shoping/order/Order', expectedText: '待付款' },
  { path: `${ORDER}?orderId=7002`, expectedText: '秒后自动关闭' },
])
