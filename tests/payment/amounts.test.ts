import { expect, test } from 'vitest'
import { splitPrice, type Offer } from '@/services/purchase'

const column = { price: '100.00', columnDiscountsPrice: '80', countIntegral: 5 }
test.each<[string, Offer, boolean, string, string]>([
  ['beans', { priceInfo: { price: '10.00', countIntegral: '3.5' } }, true, '6.50', '3.5'],
  ['beans refused', { priceInfo: { price: '10.00', countIntegral: '3.5' } }, false, '10.00', '0'],
  ['more beans than it costs', { priceInfo: { price: '10.00', countIntegral: 25 } }, true, '0.00', '10.00'],
  ["the member's price of a column", { variant: 'column', priceInfo: column }, true, '75.00', '5'],
  ["that price doesn't touch a single course", { priceInfo: column }, true, '95.00', '5'],
  ['no beans in the plain sheet', { variant: 'plain', priceInfo: column }, true, '100.00', '0'],
  ['a price that never came is not free', { priceInfo: { price: undefined, countIntegral: 5 } }, true, '', '5'],
])('%s', (_, offer, useBeans, amount, integral) => {
  expect(splitPrice(offer, useBeans)).toEqual({ amount, integral })
})
