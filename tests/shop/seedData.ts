/**
 * Ids and prices that tests expect in the seed data of the mock server's shop. If you change that data, which is in
 * `server/database/shop`, change these copies as well. Prices are in yuan.
 */

/** A product with several SKUs, from 39 to 89 yuan. The last one is sold out. */
export const TEDDY_BEAR = { goodsId: 101, mediumSkuId: 1012 }
export const PLATE = { goodsId: 103, skuId: 1031, price: 50, freight: 8.5, stock: 80 }
export const PICTURE_BOOKS_ID = 104

/** Room and meals at a training. Users can buy several of its SKUs together. Everybody has to pay the fee. */
export const LODGING = { goodsId: 105, feeSkuId: 1051, doubleRoomSkuId: 1052, mealsSkuId: 1053 }

/** The delivery is free, except to remote provinces. */
export const HEIGHT_CHART = { goodsId: 106, skuId: 1061, price: 9.9 }

/** A product that needs no delivery. */
export const EBOOK = { goodsId: 110, skuId: 1101, price: 6 }
export const WITHDRAWN_HAT = { skuId: 1251 }

// The addresses of the user `main`.

/** The default address. */
export const HANGZHOU = { addressId: 1, recipient: '陆晓雯', region: '浙江省杭州市西湖区' }
export const CHENGDU = { addressId: 2, region: '四川省成都市武侯区' }

/** An address in a remote province. */
export const URUMQI = { addressId: 3, region: '新疆维吾尔自治区乌鲁木齐市天山区' }

/** The address of the user `customer`, also in a remote province. */
export const LHASA = { addressId: 4 }

/** How much more a delivery to a remote province costs. */
export const REMOTE_SURCHARGE = 10

/** An address in Beijing that isn't in the seed data yet. These are the fields that `saveAddress` expects. */
export const NEW_ADDRESS = {
  name: '周',
  phone: '13800001002',
  province: '北京市',
  city: '北京市',
  address: '一号院',
  provinceCode: 11,
  cityCode: 1101,
}

// The orders of the user `main`.
export const CANCELED_ORDER_ID = 7001
export const UNPAID_ORDER_ID = 7002
export const SHIPPED_ORDER_ID = 7004

/** An order that the server has closed, because the user didn't pay in time. */
export const CLOSED_ORDER_ID = 7006
