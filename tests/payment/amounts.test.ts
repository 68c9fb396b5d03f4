import { expect, test } from 'vitest'
import { splitPrice, type Offer } from '@/services/purchase'

/** `countIntegral` is the value of the user's beans in yuan. The server sends amounts as texts or numbers. */
const COURSE_OFFER: Offer = { priceInfo: { price: '10.00', countIntegral: '3.5' } }
const COLUMN_PRICE_INFO = { price: '100.00', columnDiscountsPrice: '80', countIntegral: 5 }

interface SplitPriceCase {
  title: string
  offer: Offer
  usesBeans: boolean
  amount: string
  beans: string
}
test.each<SplitPriceCase>([
  { title: 'beans reduce the amount', offer: COURSE_OFFER, usesBeans: true, amount: '6.50', beans: '3.5' },
  { title: 'the user can keep the beans', offer: COURSE_OFFER, usesBeans: false, amount: '10.00', beans: '0' },
  {
    title: 'no more beans are used than the price',
    offer: { priceInfo: { price: '10.00', countIntegral: 25 } },
    usesBeans: true,
    amount: '0.00',
    beans: '10.00',
  },
  {
    title: 'the column costs the reduced price',
    offer: { variant: 'column', priceInfo: COLUMN_PRICE_INFO },
    usesBeans: true,
    amount: '75.00',
    beans: '5',
  },
  {
    title: 'a single course of the column costs the full price',
    offer: { priceInfo: COLUMN_PRICE_INFO },
    usesBeans: true,
    amount: '95.00',
    beans: '5',
  },
  {
    title: 'the variant "plain" accepts no beans',
    offer: { variant: 'plain', priceInfo: COLUMN_PRICE_INFO },
    usesBeans: true,
    amount: '100.00',
    beans: '0',
  },
  {
    // The pay sheet doesn't open in this case.
    title: 'a missing price does not count as free',
    offer: { priceInfo: { price: undefined, countIntegral: 5 } },
    usesBeans: true,
    amount: '',
    beans: '5',
  },
])('splitPrice: $title', ({ offer, usesBeans, amount, beans }) => {
  expect(splitPrice(offer, usesBeans)).toEqual({ amount, beans })
})
