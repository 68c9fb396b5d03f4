import { describe, expect, test } from 'vitest'
import { addToCart, scaleToWeight, sumCalories } from '@/pages/dietPlan/selectFood/cart'

describe('the calories of a food for a weight', () => {
  test.each([
    { title: 'are proportional to the weight', cal: 52, unitNum: 100, weight: 150, result: 78 },
    { title: 'have no rounding errors', cal: 0.7, unitNum: 100, weight: 300, result: 2.1 },
    { title: 'are cut off after one decimal', cal: 12.34, unitNum: 100, weight: 50, result: 6.1 },
    { title: 'stay the same for the standard amount', cal: 1, unitNum: 30, weight: 30, result: 1 },
    { title: 'are 0 without a standard amount', cal: 52, unitNum: 0, weight: 150, result: 0 },
    { title: 'are 0 if the server has sent none', cal: undefined, unitNum: 100, weight: 150, result: 0 },
  ])('$title', ({ cal, unitNum, weight, result }) => {
    expect(scaleToWeight({ foodId: 1, cal, carbohydrate: cal, unitNum }, weight)).toEqual({
      foodId: 1,
      cal: result,
      carbohydrate: result,
      unitNum: weight,
    })
  })
})

test('the sum of the calories has no rounding errors', () => {
  const cart = [
    { foodId: 1, cal: 78.1 },
    { foodId: 2, cal: 23.1 },
  ]
  expect(sumCalories(cart)).toBe(101.2)
})

describe('a full cart', () => {
  const MAX_FOODS = 99
  const fullCart = Array.from({ length: MAX_FOODS }, (_, foodId) => ({ foodId }))

  test('accepts no further food', () => {
    expect(addToCart(fullCart, { foodId: MAX_FOODS })).toBeUndefined()
  })

  test('accepts a new weight for a food that it contains', () => {
    const cart = addToCart(fullCart, { foodId: 50, unitNum: 20 })!
    expect(cart).toHaveLength(MAX_FOODS)
    expect(cart[0]).toEqual({ foodId: 50, unitNum: 20 })
  })
})
