/*
 * Checks the calculations and texts of the diet diary without a server: weights and sums of the
 * cart, the start and keys of the ruler, the wording of food facts, and the summary of a day. Most
 * cases pass plain objects to a function and compare the result exactly. The ruler's keys are
 * tested on a mounted component, because its values only come out through `onValue`.
 */
import { expect, test } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import { createScale } from '@/components/ruler/scale'
import ScaleRuler from '@/components/ruler/ScaleRuler.vue'
import { formatFoodFacts } from '@/features/diet/food'
import { formatNutritionSummary, getNutrients } from '@/pages/dietPlan/dietDetail/nutrition'
import { getSectors, toDaySummary } from '@/pages/dietPlan/dietHome/summary'
import { sumCalories, scaleToWeight, addToCart } from '@/pages/dietPlan/selectFood/cart'

// Amounts are cut after one decimal, not rounded: 12.34 in 100 grams makes 6.17 for 50 grams, and
// 6.1 is expected. Plain cutting isn't enough, because 0.7 × 3 is 2.0999999999999996 in floating
// point and still has to give 2.1. A base weight of 0 or a missing amount gives 0 instead of
// `Infinity` or `NaN`.
test.each([
  [52, 100, 150, 78],
  [0.7, 100, 300, 2.1],
  [12.34, 100, 50, 6.1],
  [1, 30, 30, 1],
  [52, 0, 150, 0],
  [undefined, 100, 150, 0],
])('%s in %i grams makes for %i grams %s', (cal, unitNum, weight, expected) => {
  expect(scaleToWeight({ foodId: 1, cal, carbohydrate: cal, unitNum }, weight)).toEqual({
    foodId: 1,
    cal: expected,
    carbohydrate: expected,
    unitNum: weight,
  })
})

test('the cart adds in decimals', () => {
  // `toBe` compares exactly, so a remainder of floating-point addition would fail here.
  expect(sumCalories([78.1, 23.1].map((cal) => ({ foodId: cal, cal })))).toBe(101.2)
})

test('a full cart takes no new food, but a new weight', () => {
  // The ids run from 0 to 98, so food 99 is new and is refused with `undefined`. Food 50 is
  // already in the cart: it moves to the front with its new weight, and the length stays 99.
  const full = Array.from({ length: 99 }, (_, foodId) => ({ foodId }))
  expect(addToCart(full, { foodId: 99 })).toBeUndefined()
  const again = addToCart(full, { foodId: 50, unitNum: 20 })!
  expect([again.length, again[0].unitNum]).toEqual([99, 20])
})

// Fractions are rounded to whole numbers. 300 lies beyond the maximum and falls back to the
// centre, (0 + 200) / 2 = 100. A request for 0 starts at 1, although `min` is 0.
test.each([
  [10, 10],
  [15.5, 16],
  [300, 100],
  [0, 1],
  ['max', 200],
  ['center', 100],
])('the weighing ruler asked for %s starts at %i', (active, start) => {
  expect(createScale({ min: 0, max: 200, hasWholeNumbers: true, tickDistance: 10 }).getInitialValue(active)).toBe(start)
})

test('an upright ruler of tenths moves by ticks and stops at its end; a fixed one stays', async () => {
  async function valuesAfter(keys: string[], scroll: boolean) {
    const values: number[] = []
    const box = document.createElement('div')
    const props = { min: 36, max: 38, active: 37.8, direction: 'vertical', scroll } as const
    const app = createApp(() => h(ScaleRuler, { ...props, onValue: (value) => values.push(value) }))
    app.mount(box)
    for (const key of keys) {
      box.firstElementChild!.dispatchEvent(new KeyboardEvent('keydown', { key }))
      // Lets Vue render the step before the next key arrives.
      await nextTick()
    }
    // Only whole numbers are labelled, here 36, 37 and 38 without the tenths between them.
    expect(box.textContent).toBe('363738')
    app.unmount()
    return values
  }
  // The starting value is reported first. The third "ArrowUp" finds the ruler at 38 and reports
  // nothing, so four keys add only three values.
  expect(await valuesAfter(['ArrowUp', 'ArrowUp', 'ArrowUp', 'ArrowDown'], true)).toEqual([37.8, 37.9, 38, 37.9])
  expect(await valuesAfter(['ArrowUp'], false)).toEqual([37.8])
})

test('each list writes a food in its own way, without what is 0', () => {
  const food = { foodId: 1, cal: 52, carbohydrate: 0, unitNum: 100, unit: '克' }
  expect((['catalogue', 'cart', 'day'] as const).map((list) => formatFoodFacts(food, list))).toEqual([
    '热量 52.0千卡 | 100克',
    '热量 52千卡 | 100克',
    '热量52千卡｜100克',
  ])
  // Each entry holds a name and an amount, separated by a comma. An amount of 0 or an empty one
  // becomes "-" in the table and is left out of the summary.
  const detail = { ...food, foodNutritionVO: { cal: '热量,0', carbohydrate: '碳水化合物,3克', fat: '脂肪,' } }
  expect(formatNutritionSummary(detail)).toBe('碳水 3克｜100克')
  expect(getNutrients(detail).map(({ amount }) => amount)).toEqual(['-', '3克', '-'])
})

test('a day keeps what a later answer leaves out, but claims no split that it wasn’t told', () => {
  const first = toDaySummary({ dietaryPatternVO: { protein: 0.4567 }, nutrientElementVO: { fat: 0.5, vitamin: 0.1 } })
  // The second answer has no `dietaryPatternVO`. Fat stays at 0.5 from the first one and vitamin
  // is replaced by 1.2, but the sector's label loses its percentage.
  const later = toDaySummary({ nutrientElementVO: { vitamin: 1.2 } }, first)
  expect(later.coverage).toEqual({ fat: 0.5, vitamin: 1.2 })
  expect(getSectors(first)[0]).toMatchObject({ label: '蛋白质: 45.67%', tip: '蛋白质:45.67%' })
  expect(getSectors(later)[0]).toEqual({ name: '蛋白质', label: '蛋白质', value: 0.6, color: '#0FA9D9' })
  expect(getSectors(toDaySummary({}))[0].color).toBe('#CCCCCC')
})
