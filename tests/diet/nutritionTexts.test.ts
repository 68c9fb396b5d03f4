/*
 * Checks the texts for foods whose nutrients are zero or missing, in three lists and on the page
 * of a food.
 */
import { expect, test } from 'vitest'
import { formatFoodFacts } from '@/features/diet/food'
import { formatNutritionSummary, getNutrients } from '@/pages/dietPlan/dietDetail/nutrition'

const FOOD = { foodId: 1, cal: 52, carbohydrate: 0, unitNum: 100, unit: '克' }

test.each([
  { list: 'catalogue', text: '热量 52.0千卡 | 100克' },
  { list: 'cart', text: '热量 52千卡 | 100克' },
  { list: 'diary', text: '热量52千卡｜100克' },
] as const)('the list "$list" shows a food without carbohydrates as "$text"', ({ list, text }) => {
  expect(formatFoodFacts(FOOD, list)).toBe(text)
})

/**
 * Each nutrient joins a label and an amount with a comma. The amount is 0 for 热量 and empty for 脂肪,
 * so one food covers both cases.
 */
const FOOD_DETAIL = {
  unitNum: 100,
  unit: '克',
  foodNutritionVO: { cal: '热量,0', carbohydrate: '碳水化合物,3克', fat: '脂肪,' },
}

test('the summary on the page of a food leaves out values of 0', () => {
  expect(formatNutritionSummary(FOOD_DETAIL)).toBe('碳水 3克｜100克')
})

test('the table on the page of a food shows "-" for values of 0 and for missing values', () => {
  expect(getNutrients(FOOD_DETAIL)).toEqual([
    { label: '热量', amount: '-' },
    { label: '碳水化合物', amount: '3克' },
    { label: '脂肪', amount: '-' },
  ])
})
