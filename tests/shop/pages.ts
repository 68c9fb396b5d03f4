import { pageList } from '../support/pageList.ts'

const GOODS = '/pages/shoping/shopDetail/ShopDetail'
const CONFIRM = '/pages/shoping/placeOrders/PlaceOrders'
const ORDER = '/pages/shoping/orderDetail/OrderDetail'

export default pageList([
  {
    address: '/pages/grow/shopWebView/ShopWebView',
    shows: '家庭好物馆',
    records: (_, origin) => ({ shopLinkUrl: `${origin}/mall` }),
  },
  { address: '/pages/shop/Shop', shows: '晚安小熊' },
  { address: '/pages/shoping/shopSearch/ShopSearch', records: { shopHistory: ['绘本', '牙刷'] }, shows: '清空全部' },
  { address: `${GOODS}?id=101`, shows: '浙江省杭州市西湖区' },
  {
    address: '/pages/shoping/shopDetail/components/PictureShow',
    records: { picture: ['/static/goods/kite-1.png', '/static/goods/kite-2.png'] },
    shows: '1/2',
  },
  { address: '/pages/shoping/shopCart/ShopCart', shows: '共4件商品' },
  { address: CONFIRM, records: { GoodsOrderInfos: { type: 2, skuIds: '4,3', goodsNums: '' } }, shows: '差价支付' },
  { address: '/pages/shoping/address/Address?state=edit&&id=1', shows: '浙江省杭州市西湖区' },
  { address: '/pages/shoping/order/Order', shows: '待付款' },
  { address: `${ORDER}?orderId=7002`, shows: '秒后自动关闭' },
])
