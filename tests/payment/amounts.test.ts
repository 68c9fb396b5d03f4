/** How a price is split into beans and money. Users earn beans in the app, and each is worth one yuan. */

import { expect, test } from 'vitest'
import { getPriceRows } from '@/components/pay/priceRows'
import { splitPrice, type Offer } from '@/services/purchase'

// `countIntegral` is the number of beans that the user has. The server sends some numbers as strings.

const COURSE_OFFER: Offer = { priceInfo: { price: '10.00', countIntegral: '3.5' } }
const COLUMN_PRICE_INFO = { price: '100.00', columnDiscountsPrice: '80', countIntegral: 5 }

interface SplitPriceCase {
  title: string
  offer: Offer
  usesBeans: boolean
  /** What is left to pay, in yuan. */
  amount: string
  /** The number of beans that the user pays with. */
  beans: string
}

test.each<SplitPriceCase>([
  { title: 'beans reduce the amount', offer: COURSE_OFFER, usesBeans: true, amount: '6.50', beans: '3.5' },
  { title: 'the user can keep the beans', offer: COURSE_OFFER, usesBeans: false, amount: '10.00', beans: '0' },
  {
    title: 'a price that is lower than the value of the beans uses only a part of them',
    offer: { priceInfo: { price: '10.00', countIntegral: 25 } },
    usesBeans: true,
    amount: '0.00',
    beans: '10.00',
  },
  {
    title: 'a column costs its reduced price of 80 yuan, minus 5 beans',
    offer: { variant: 'column', priceInfo: COLUMN_PRICE_INFO },
    usesBeans: true,
    amount: '75.00',
    beans: '5',
  },
  {
    title: 'anything else costs the full price of 100 yuan, minus 5 beans',
    offer: { priceInfo: COLUMN_PRICE_INFO },
    usesBeans: true,
    amount: '95.00',
    beans: '5',
  },
  {
    title: 'an offer of the variant "plain", such as a class, cannot be paid with beans',
    offer: { variant: 'plain', priceInfo: COLUMN_PRICE_INFO },
    usesBeans: true,
    amount: '100.00',
    beans: '0',
  },
  {
    // The payment sheet doesn't open without an amount, so the beans don't matter here.
    title: 'a missing price does not count as free',
    offer: { priceInfo: { price: undefined, countIntegral: 5 } },
    usesBeans: true,
    amount: '',
    beans: '5',
  },
])('$title', ({ offer, usesBeans, amount, beans }) => {
  expect(splitPrice(offer, usesBeans)).toEqual({ amount, beans })
})

test('the pay sheet shows the discount on a column', () => {
  const rows = getPriceRows({ variant: 'column', priceInfo: { ...COLUMN_PRICE_INFO, levelName: '老学员' } }, false)
  expect(rows).toEqual([
    { label: '专栏价格', value: '¥100' },
    { label: '优惠（老学员）', value: '-¥20' },
  ])
})
