import { expect, test } from 'vitest'
import { splitPrice, type Offer } from '@/services/purchase'

const COURSE: Offer = { priceInfo: { price: '10.00', countIntegral: '3.5' } }
const COLUMN_PRICES = { price: '100.00', columnDiscountsPrice: '80', countIntegral: 5 }

interface Split {
  title: string
  offer: Offer
  usesBeans: boolean
  amount: string
  beans: string
}
test.each<Split>([
  { title: 'beans reduce the amount', offer: COURSE, usesBeans: true, amount: '6.50', beans: '3.5' },
  { title: 'the user can keep the beans', offer: COURSE, usesBeans: false, amount: '10.00', beans: '0' },
  {
    title: 'no more beans are used than the price',
    offer: { priceInfo: { price: '10.00', countIntegral: 25 } },
    usesBeans: true,
    amount: '0.00',
    beans: '10.00',
  },
  {
    title: 'a column has a discount for members',
    offer: { variant: 'column', priceInfo: COLUMN_PRICES },
    usesBeans: true,
    amount: '75.00',
    beans: '5',
  },
  {
    title: 'a single course of the column has none',
    offer: { priceInfo: COLUMN_PRICES },
    usesBeans: true,
    amount: '95.00',
    beans: '5',
  },
  {
    title: 'the plain pay sheet has no beans',
    offer: { variant: 'plain', priceInfo: COLUMN_PRICES },
    usesBeans: true,
    amount: '100.00',
    beans: '0',
  },
  {
    title: 'a missing price does not count as free',
    offer: { priceInfo: { price: undefined, countIntegral: 5 } },
    usesBeans: true,
    amount: '',
    beans: '5',
  },
])('$title', ({ offer, usesBeans, amount, beans }) => {
  expect(splitPrice(offer, usesBeans)).toEqual({ amount, beans })
})
