/** Tests the summary of a day in the diet diary, and its ring chart. */

import { expect, test } from 'vitest'
import { getRingSectors, toDaySummary } from '@/pages/dietPlan/dietHome/summary'

const PROTEIN_COLOR = '#0FA9D9'
const PLACEHOLDER_COLOR = '#CCCCCC'

const firstSummary = toDaySummary({
  dietaryPatternVO: { protein: 0.4567 },
  nutrientElementVO: { fat: 0.5, vitamin: 0.1 },
})

/** The server has left out the energy shares and the fat. */
const laterSummary = toDaySummary({ nutrientElementVO: { vitamin: 1.2 } }, firstSummary)

test('values that a later response leaves out stay the same', () => {
  expect(laterSummary.coverage).toEqual({ fat: 0.5, vitamin: 1.2 })
})

test('the ring chart shows the percentages of the energy', () => {
  const [protein] = getRingSectors(firstSummary)
  expect(protein).toMatchObject({ label: '蛋白质: 45.67%', tooltip: '蛋白质:45.67%' })
})

test('the ring chart shows no percentages if a later response contains no energy shares', () => {
  const [protein] = getRingSectors(laterSummary)
  expect(protein).toEqual({ name: '蛋白质', label: '蛋白质', value: 0.6, color: PROTEIN_COLOR })
})

test('the ring chart is gray before there are any energy shares', () => {
  const [protein] = getRingSectors(toDaySummary({}))
  expect(protein.color).toBe(PLACEHOLDER_COLOR)
})
