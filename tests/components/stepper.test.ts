import { expect, test, vi } from 'vitest'
import { h, nextTick, ref } from 'vue'
import Stepper from '@/components/form/Stepper.vue'
import { bindModel, getButton, getInput, renderOnPage, dispatchOnInput, replaceText } from '../support/renderOnPage'

const MAX = 3

async function renderStepper(initialCount: number) {
  const count = ref(initialCount)
  const onTooFew = vi.fn()
  const onTooMany = vi.fn()
  await renderOnPage(() => h(Stepper, { ...bindModel(count), max: MAX, onTooFew, onTooMany }))
  return { count, onTooFew, onTooMany }
}

test('does not go past the maximum, and reports an attempt to do so', async () => {
  const { count, onTooMany } = await renderStepper(2)
  getButton('增加').click()
  await nextTick()
  expect(count.value).toBe(MAX)
  expect(onTooMany).not.toHaveBeenCalled()

  getButton('增加').click()
  await nextTick()
  expect(getInput().value).toBe('3')
  expect(count.value).toBe(MAX)
  expect(onTooMany).toHaveBeenCalledOnce()
})

test('accepts a number that is too large while the user types, and corrects it when they leave the field', async () => {
  const { count, onTooMany } = await renderStepper(2)
  await replaceText('12')
  expect(getInput().value).toBe('12')
  expect(count.value).toBe(MAX)
  expect(onTooMany).not.toHaveBeenCalled()

  await dispatchOnInput('focusout')
  expect(getInput().value).toBe('3')
  expect(onTooMany).toHaveBeenCalledOnce()
})

test('returns to 1 when the user leaves the field empty', async () => {
  const { count, onTooFew } = await renderStepper(2)
  await replaceText('')
  expect(getInput().value).toBe('')
  expect(count.value).toBe(1)
  expect(onTooFew).not.toHaveBeenCalled()

  await dispatchOnInput('focusout')
  expect(getInput().value).toBe('1')
  expect(onTooFew).toHaveBeenCalledOnce()
})

test('accepts only digits', async () => {
  const { count } = await renderStepper(1)
  await replaceText('2a')
  expect(getInput().value).toBe('2')
  expect(count.value).toBe(2)
})
