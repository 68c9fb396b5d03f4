/*
 * Checks the ruler on two levels: first the calculation that turns a requested initial value into
 * one that the scale offers, then the mounted component, which is driven by key events and
 * observed through the values that it emits.
 */
import { describe, expect, test } from 'vitest'
import { h, nextTick } from 'vue'
import { createScale, type InitialValue } from '@/components/ruler/scale'
import ScaleRuler from '@/components/ruler/ScaleRuler.vue'
import { renderOnPage } from '../support/renderOnPage'

describe('the initial value of a ruler from 0 to 200 with whole numbers', () => {
  // The center is (0 + 200) / 2 = 100. Although 0 is on the ruler, it isn't accepted as an initial
  // value, and becomes 1.
  const scale = createScale({ min: 0, max: 200, hasWholeNumbers: true, tickDistance: 10 })

  test.each<{ title: string; input: InitialValue; value: number }>([
    { title: 'a value on the ruler stays', input: 10, value: 10 },
    { title: 'a value between two ticks moves to the nearest tick', input: 15.5, value: 16 },
    { title: 'a value beyond the ruler becomes the center', input: 300, value: 100 },
    { title: 'nothing is chosen yet, so it is the smallest amount that can be chosen', input: 0, value: 1 },
    { title: '"max" stands for the end', input: 'max', value: 200 },
    { title: '"center" stands for the center', input: 'center', value: 100 },
  ])('the initial value is $value for $input: $title', ({ input, value }) => {
    expect(scale.getInitialValue(input)).toBe(value)
  })
})

describe('a vertical ruler from 36 to 38 with tenths, which starts at 37.8', () => {
  /** Returns an array that collects the values that the ruler emits. `active` is the initial value. */
  async function renderRuler({ isMovable = true } = {}) {
    const values: number[] = []
    // Without `as const`, `direction` would have the type `string` instead of the literal
    // "vertical".
    const props = { min: 36, max: 38, active: 37.8, direction: 'vertical', scroll: isMovable } as const
    await renderOnPage(() => h(ScaleRuler, { ...props, onValue: (value) => values.push(value) }))
    return values
  }
  const getRuler = () => document.querySelector('[role=slider]')!
  async function pressKeys(...keys: string[]) {
    for (const key of keys) {
      getRuler().dispatchEvent(new KeyboardEvent('keydown', { key }))
      // Lets the component update before the next key, so that each key starts from the value that
      // the previous one has set.
      await nextTick()
    }
  }

  test('the ruler has a label at each whole number', async () => {
    await renderRuler()
    // From 36 to 38 there are 21 values with one decimal, but just the three whole ones have a
    // label.
    const labels = [...getRuler().querySelectorAll('span')].map((label) => label.textContent)
    expect(labels).toEqual(['36', '37', '38'])
  })

  test('the ruler moves by one tick for each key, and stops at its end', async () => {
    const values = await renderRuler()
    await pressKeys('ArrowUp', 'ArrowUp', 'ArrowUp') // The third one has no effect, because 38 is the end.
    await pressKeys('ArrowDown')
    // The first value is emitted without any key. The comparison is exact, so a floating-point
    // remainder from adding tenths would fail here.
    expect(values).toEqual([37.8, 37.9, 38, 37.9])
  })

  test('the ruler ignores keys if it is not movable', async () => {
    const values = await renderRuler({ isMovable: false })
    await pressKeys('ArrowUp')
    // The initial value is emitted even if the ruler can't be moved.
    expect(values).toEqual([37.8])
  })
})
