import { expect, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import CheckLine from '@/components/form/CheckLine.vue'
import { getInput, renderOnPage } from '../support/renderOnPage'

test('a checkbox stays unchecked if its parent rejects the change', async () => {
  const onUpdate = vi.fn()
  await renderOnPage(() => h(CheckLine, { modelValue: false, 'onUpdate:modelValue': onUpdate }))
  getInput().click()
  await nextTick()
  expect(onUpdate).toHaveBeenCalledWith(true)
  expect(getInput().checked).toBe(false)
})
