import { expect, test } from 'vitest'
import { createApp, nextTick } from 'vue'
import { layOutRing } from '@/components/ring/ring'
import RingChart from '@/components/ring/RingChart.vue'

const sectorsOf = (...values: number[]) =>
  values.map((value, i) => ({ name: `${i}`, value, color: 'red', label: `${i}`, tip: `${i}:${value}` }))

test('sectors go clockwise from the top by their share; a single one is a whole ring', () => {
  const paths = (...values: number[]) => layOutRing(sectorsOf(...values), 110, 20).map(({ path }) => path)
  expect(paths(3, 0, NaN, 3)).toEqual([
    'M0 -100A100 100 0 0 1 100 0A100 100 0 0 1 0 100',
    'M0 100A100 100 0 0 1 -100 0A100 100 0 0 1 0 -100',
  ])
  expect(paths(0.2)).toEqual(['M0 -100A100 100 0 0 1 0 100A100 100 0 0 1 0 -100'])
})

test('labels of thin sectors keep apart, and inside the chart', () => {
  const laid = layOutRing(sectorsOf(46, 1, 1, 1, 51), 132, 70)
  const heights = laid.filter(({ side }) => side > 0).map(({ labelPosition: labelAt }) => labelAt.y)
  for (const [i, y] of heights.slice(1).entries()) expect(y - heights[i]).toBeGreaterThan(28)
  expect(Math.max(...heights)).toBeLessThan(200 - 14)
})

test('a touch shows its sector’s tooltip, and one beside the ring takes it away', async () => {
  const box = document.createElement('div')
  createApp(RingChart, { sectors: sectorsOf(1, 2), label: '膳食结构' }).mount(box)
  const touch = async (selector: string) => {
    box.querySelector(selector)!.dispatchEvent(new Event('click', { bubbles: true }))
    await nextTick()
    return box.querySelector('[role=tooltip]')?.textContent.trim()
  }
  expect([await touch('[aria-label="1:2"]'), await touch('svg')]).toEqual(['1:2', undefined])
})
