import { expect, test } from 'vitest'
import { LODGING_GOODS_ID } from '@/apis/records/shop'
import { calculateAmounts } from '@/pages/shoping/placeOrders/orderAmounts'

const PRICE_YUAN = 50
const ORDINARY_GOODS_ID = 1

// The page shows the price of the goods in health beans (豆). One bean is worth one yuan.
//
// The freight and the user's own beans are shown without needless zeros. Amounts that depend on the price of the goods
// have two decimals, except for a plain 0 if the beans cover that price.
test.each([
  {
    title: 'beans pay a part of the goods, and cash pays the rest and the freight',
    userBeans: 20,
    freightYuan: 8.5,
    expected: { goods: '50.00豆', freight: '¥8.5', beans: '20豆', cashForGoods: '¥30.00', cash: '38.5' },
  },
  {
    title: 'beans pay all of the goods, but never the freight',
    userBeans: 100,
    freightYuan: 8.5,
    expected: { goods: '50.00豆', freight: '¥8.5', beans: '50.00豆', cashForGoods: '¥0', cash: '8.5' },
  },
  {
    title: 'beans cannot pay for lodging',
    goodsId: LODGING_GOODS_ID,
    userBeans: 100,
    freightYuan: 0,
    expected: { goods: '50.00豆', freight: '免配送费', beans: '0豆', cashForGoods: '¥50.00', cash: '50' },
  },
  {
    title: 'amounts have no rounding errors', // With floating-point numbers, 50 - 37.95 is 12.049999999999997.
    userBeans: '37.95', // The server may send the beans as text, too.
    freightYuan: 0.1,
    expected: { goods: '50.00豆', freight: '¥0.1', beans: '37.95豆', cashForGoods: '¥12.05', cash: '12.15' },
  },
])('$title', ({ goodsId = ORDINARY_GOODS_ID, userBeans, freightYuan, expected }) => {
  const { rows, cash } = calculateAmounts({
    goodsList: [{ goodsId, skuId: 1, price: PRICE_YUAN, buyNum: 1, stock: 1 }],
    integral: userBeans,
    deliveryCosts: freightYuan,
    payablePrice: PRICE_YUAN + freightYuan,
  })
  const values = Object.fromEntries(rows.map(({ label, value }) => [label, value]))
  const { 商品总额: goods, 快递费用: freight, 健康豆支付: beans, 差价支付: cashForGoods } = values
  expect({ goods, freight, beans, cashForGoods, cash }).toEqual(expected)
})
