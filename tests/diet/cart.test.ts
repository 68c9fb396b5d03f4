/** Tests the cart in which users collect foods before they add them to the diet diary. */

import { describe, expect, test } from 'vitest'
import { addToCart, MAX_FOODS, scaleToWeight, sumCalories } from '@/pages/dietPlan/selectFood/cart'

// Two fields get the same standard value, so each case checks that they are scaled alike.
describe('a weighed food', () => {
  // For 12.34 at 50 of 100, the exact value is 6.17, and the expected 6.1 shows that decimals are
  // cut, not rounded to 6.2. Cutting makes tiny errors matter: in plain numbers, 0.7 * 3 is
  // 2.0999999999999996, which would become 2 instead of 2.1.
  test.each([
    { title: 'are proportional to the weight', standardValue: 52, standardAmount: 100, weight: 150, expected: 78 },
    { title: 'have no rounding errors', standardValue: 0.7, standardAmount: 100, weight: 300, expected: 2.1 },
    { title: 'are cut off after one decimal', standardValue: 12.34, standardAmount: 100, weight: 50, expected: 6.1 },
    // With plain numbers, 1 / 49 * 49 is less than 1.
    { title: 'stay the same for the standard amount', standardValue: 1, standardAmount: 49, weight: 49, expected: 1 },
    { title: 'are 0 without a standard amount', standardValue: 52, standardAmount: 0, weight: 150, expected: 0 },
    {
      title: 'are 0 if the server has sent none',
      standardValue: undefined,
      standardAmount: 100,
      weight: 150,
      expected: 0,
    },
  ])('the nutrition values of a weighed food $title', ({ standardValue, standardAmount, weight, expected }) => {
    // `unitNum` is the amount to which the values apply: first the standard amount, then the weight.
    const food = { foodId: 1, cal: standardValue, carbohydrate: standardValue, unitNum: standardAmount }
    // The comparison covers the whole food, so `foodId` must pass through unscaled.
    expect(scaleToWeight(food, weight)).toEqual({
      foodId: 1,
      cal: expected,
      carbohydrate: expected,
      unitNum: weight,
    })
  })
})

test('the sum of the calories has no rounding errors', () => {
  // In plain numbers, 78.1 + 23.1 is 101.19999999999999, and `toBe` allows no tolerance.
  const cart = [
    { foodId: 1, cal: 78.1 },
    { foodId: 2, cal: 23.1 },
  ]
  expect(sumCalories(cart)).toBe(101.2)
})

describe('a full cart', () => {
  // The ids run from 0 to MAX_FOODS - 1, so MAX_FOODS itself is the id of a new food. Food 50 is
  // in the cart only while MAX_FOODS is above 50.
  const fullCart = Array.from({ length: MAX_FOODS }, (_, foodId) => ({ foodId }))

  test('a full cart accepts no further food', () => {
    expect(addToCart(fullCart, { foodId: MAX_FOODS })).toBeUndefined()
  })

  test('a full cart accepts a new weight for a food that it contains, and moves the food to the top', () => {
    const cart = addToCart(fullCart, { foodId: 50, unitNum: 20 })!
    expect(cart).toHaveLength(MAX_FOODS)
    expect(cart[0]).toEqual({ foodId: 50, unitNum: 20 })
  })
})
