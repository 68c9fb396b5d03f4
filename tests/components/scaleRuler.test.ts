import { describe, expect, test } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import { createScale, type InitialValue } from '@/components/ruler/scale'
import ScaleRuler from '@/components/ruler/ScaleRuler.vue'

describe('the initial value of a ruler from 0 to 200 with whole numbers', () => {
  const scale = createScale({ min: 0, max: 200, hasWholeNumbers: true, tickDistance: 10 })

  test.each<{ title: string; active: InitialValue; value: number }>([
    { title: 'a value on the ruler stays', active: 10, value: 10 },
    { title: 'a value between two ticks moves to the nearest tick', active: 15.5, value: 16 },
    { title: 'a value beyond the ruler becomes the center', active: 300, value: 100 },
    { title: 'zero becomes the smallest weight', active: 0, value: 1 },
    { title: 'the end can be named', active: 'max', value: 200 },
    { title: 'the center can be named', active: 'center', value: 100 },
  ])('is $value for $active: $title', ({ active, value }) => {
    expect(scale.getInitialValue(active)).toBe(value)
  })
})

describe('a vertical ruler from 36 to 38 with tenths, which starts at 37.8', () => {
  /** Presses the keys, and returns all values that the ruler has emitted. */
  async function pressKeys(keys: string[], isMovable: boolean): Promise<number[]> {
    const values: number[] = []
    const container = document.createElement('div')
    const props = { min: 36, max: 38, active: 37.8, direction: 'vertical', scroll: isMovable } as const
    const app = createApp(() => h(ScaleRuler, { ...props, onValue: (value) => values.push(value) }))
    app.mount(container)
    for (const key of keys) {
      container.firstElementChild!.dispatchEvent(new KeyboardEvent('keydown', { key }))
      await nextTick()
    }
    const LABELS = '363738'
    expect(container.textContent).toBe(LABELS)
    app.unmount()
    return values
  }

  test('moves by one tick for each key, and stops at its end', async () => {
    const values = await pressKeys(['ArrowUp', 'ArrowUp', 'ArrowUp', 'ArrowDown'], true)
    expect(values).toEqual([37.8, 37.9, 38, 37.9])
  })

  test('does not move if the user must not change the value', async () => {
    expect(await pressKeys(['ArrowUp'], false)).toEqual([37.8])
  })
})
