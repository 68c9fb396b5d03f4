import { expect, test } from 'vitest'
import { LODGING_GOODS_ID } from '@/apis/records/shop'
import { calculateAmounts } from '@/pages/shoping/placeOrders/orderAmounts'

const PRICE = 50
const ORDINARY_GOODS_ID = 1

test.each([
  {
    title: 'beans pay a part of the goods, and cash pays the rest and the freight',
    userBeans: 20,
    freight: 8.5,
    expected: { goods: '50.00豆', freight: '¥8.5', beans: '20豆', cashForGoods: '¥30.00', cash: '38.5' },
  },
  {
    title: 'beans pay all of the goods, but never the freight',
    userBeans: 100,
    freight: 8.5,
    expected: { goods: '50.00豆', freight: '¥8.5', beans: '50.00豆', cashForGoods: '¥0', cash: '8.5' },
  },
  {
    title: 'beans cannot pay for lodging',
    goodsId: LODGING_GOODS_ID,
    userBeans: 100,
    freight: 0,
    expected: { goods: '50.00豆', freight: '免配送费', beans: '0豆', cashForGoods: '¥50.00', cash: '50' },
  },
  {
    title: 'cents are calculated exactly',
    userBeans: '37.95',
    freight: 0.1,
    expected: { goods: '50.00豆', freight: '¥0.1', beans: '37.95豆', cashForGoods: '¥12.05', cash: '12.15' },
  },
])('$title', ({ goodsId = ORDINARY_GOODS_ID, userBeans, freight, expected }) => {
  const { rows, cash } = calculateAmounts({
    goodsList: [{ goodsId, skuId: 1, price: PRICE, buyNum: 1, stock: 1 }],
    integral: userBeans,
    deliveryCosts: freight,
    payablePrice: PRICE + freight,
  })
  const [goodsText, freightText, beansText, cashForGoodsText] = rows.map(({ value }) => value)
  const texts = { goods: goodsText, freight: freightText, beans: beansText, cashForGoods: cashForGoodsText, cash }
  expect(texts).toEqual(expected)
})
