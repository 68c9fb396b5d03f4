import { expect, test } from 'vitest'
import { h, nextTick } from 'vue'
import { HEIGHT, layOutRing } from '@/components/ring/ring'
import RingChart from '@/components/ring/RingChart.vue'
import { renderOnPage } from '../support/renderOnPage'

const createSectors = (...values: number[]) =>
  values.map((value, index) => ({
    name: `${index}`,
    value,
    color: 'red',
    label: `${index}`,
    tip: `tooltip ${index}`,
  }))

/** The ring is drawn as a thick line, whose middle is 100 rpx away from the center of the chart. */
function getPaths(...values: number[]) {
  const radius = 110
  const thickness = 20
  return layOutRing(createSectors(...values), radius, thickness).map(({ path }) => path)
}

test('draws the sectors clockwise from the top, and leaves out those without a value', () => {
  const rightHalf = 'M0 -100A100 100 0 0 1 100 0A100 100 0 0 1 0 100'
  const leftHalf = 'M0 100A100 100 0 0 1 -100 0A100 100 0 0 1 0 -100'
  expect(getPaths(3, 0, NaN, 3)).toEqual([rightHalf, leftHalf])
})

test('draws a single sector as a whole ring', () => {
  expect(getPaths(0.2)).toEqual(['M0 -100A100 100 0 0 1 0 100A100 100 0 0 1 0 -100'])
})

test('keeps the labels of small sectors apart, and inside the chart', () => {
  const FONT_SIZE = 28
  const layouts = layOutRing(createSectors(46, 1, 1, 1, 51), 132, 70)
  const labelsOnTheRight = layouts.filter(({ side }) => side > 0).map(({ labelPosition }) => labelPosition.y)
  labelsOnTheRight.slice(1).forEach((y, index) => {
    expect(y - labelsOnTheRight[index]).toBeGreaterThan(FONT_SIZE)
  })
  expect(Math.max(...labelsOnTheRight)).toBeLessThan((HEIGHT - FONT_SIZE) / 2)
})

test('shows the tooltip of a tapped sector until the user taps elsewhere', async () => {
  await renderOnPage(() => h(RingChart, { sectors: createSectors(1, 2), label: '膳食结构' }))
  async function tap(selector: string) {
    document.querySelector(selector)!.dispatchEvent(new Event('click', { bubbles: true }))
    await nextTick()
  }
  const getTooltip = () => document.querySelector('[role=tooltip]')?.textContent.trim()
  await tap('[aria-label="tooltip 1"]')
  expect(getTooltip()).toBe('tooltip 1')
  await tap('svg')
  expect(getTooltip()).toBeUndefined()
})
