import { expect, test } from 'vitest'
import { h, nextTick } from 'vue'
import { computeRingLayout, HEIGHT } from '@/components/ring/ring'
import RingChart from '@/components/ring/RingChart.vue'
import { renderOnPage } from '../support/renderOnPage'

const createSectors = (...values: number[]) =>
  values.map((value, index) => ({
    name: `${index}`,
    value,
    color: 'red',
    label: `${index}`,
    tooltip: `tooltip ${index}`,
  }))

function getPaths(...values: number[]) {
  // The ring is drawn as a thick line. With these lengths, the middle of the line has a radius of 100.
  const outerRadius = 110
  const thickness = 20
  return computeRingLayout(createSectors(...values), outerRadius, thickness).map(({ path }) => path)
}

test('the chart draws the sectors clockwise from the top, and leaves out those without a value', () => {
  // Each sector consists of two arcs, because SVG can't draw a whole circle as one arc.
  const rightHalf = 'M0 -100A100 100 0 0 1 100 0A100 100 0 0 1 0 100'
  const leftHalf = 'M0 100A100 100 0 0 1 -100 0A100 100 0 0 1 0 -100'
  expect(getPaths(3, 0, NaN, 3)).toEqual([rightHalf, leftHalf])
})

test('the chart draws a single sector as a whole ring', () => {
  const anyValue = 0.2
  expect(getPaths(anyValue)).toEqual(['M0 -100A100 100 0 0 1 0 100A100 100 0 0 1 0 -100'])
})

test('the chart keeps the labels of small sectors apart, and inside the chart', () => {
  const fontSize = 28
  const outerRadius = 132
  const thickness = 70
  const layouts = computeRingLayout(createSectors(46, 1, 1, 1, 51), outerRadius, thickness)
  const rightLabels = layouts.map(({ label }) => label!).filter(({ isOnRight }) => isOnRight)
  expect(rightLabels.map(({ text }) => text)).toEqual(['0', '1', '2', '3'])

  const [first, second, third, fourth] = rightLabels.map(({ y }) => y)
  expect(second - first).toBeGreaterThan(fontSize)
  expect(third - second).toBeGreaterThan(fontSize)
  expect(fourth - third).toBeGreaterThan(fontSize)
  const chartBottom = HEIGHT / 2 // Positions are measured from the center of the chart.
  expect(fourth + fontSize / 2).toBeLessThan(chartBottom)
})

test('the chart shows the tooltip of a tapped sector until the user taps elsewhere', async () => {
  async function tap(selector: string) {
    // SVG elements have no `click` function.
    document.querySelector(selector)!.dispatchEvent(new Event('click', { bubbles: true }))
    await nextTick()
  }
  const getTooltip = () => document.querySelector('[role=tooltip]')?.textContent.trim()

  await renderOnPage(() => h(RingChart, { sectors: createSectors(1, 2), label: '膳食结构' }))
  await tap('[aria-label="tooltip 1"]')
  expect(getTooltip()).toBe('tooltip 1')
  await tap('svg')
  expect(getTooltip()).toBeUndefined()
})
