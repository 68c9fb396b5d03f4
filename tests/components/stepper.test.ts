/*
 * Drives a stepper by its buttons and its text field, and compares three things: the count in the
 * model, the text in the field, and the events for attempts to pass a limit. The count always has
 * to be valid, whereas the field may show an invalid text until the user leaves it.
 */
import { expect, test, vi } from 'vitest'
import { h, nextTick, ref } from 'vue'
import Stepper from '@/components/form/Stepper.vue'
import { bindModel, getButton, getInput, renderOnPage, dispatchOnInput, replaceText } from '../support/renderOnPage'

/**
 * This isn't passed to the stepper, which has 1 as its lower limit without being told.
 */
const MIN = 1
const MAX = 3

async function renderStepper(initialCount: number) {
  const count = ref(initialCount)
  const onTooFew = vi.fn()
  const onTooMany = vi.fn()
  await renderOnPage(() => h(Stepper, { ...bindModel(count), max: MAX, onTooFew, onTooMany }))
  return { count, onTooFew, onTooMany }
}

test('the stepper does not go below 1, and emits "too-few" for an attempt to do so', async () => {
  const { count, onTooFew } = await renderStepper(2)
  getButton('减少').click()
  await nextTick()
  expect(count.value).toBe(MIN)
  // Reaching the limit is allowed. Only the next tap, which would lead to 0, counts as an attempt
  // to pass it.
  expect(onTooFew).not.toHaveBeenCalled()

  getButton('减少').click()
  await nextTick()
  expect(count.value).toBe(MIN)
  expect(onTooFew).toHaveBeenCalledOnce()
})

test('the stepper does not exceed the maximum, and emits "too-many" for an attempt to do so', async () => {
  const { count, onTooMany } = await renderStepper(2)
  getButton('增加').click()
  await nextTick()
  expect(count.value).toBe(MAX)
  expect(onTooMany).not.toHaveBeenCalled()

  getButton('增加').click()
  await nextTick()
  expect(getInput().value).toBe(String(MAX))
  expect(count.value).toBe(MAX)
  expect(onTooMany).toHaveBeenCalledOnce()
})

test('the stepper limits the count immediately, but corrects a typed number only when the user leaves the field', async () => {
  const { count, onTooMany } = await renderStepper(2)
  await replaceText('12')
  expect(getInput().value).toBe('12')
  // The field and the model differ on purpose: the field shows 12, while the count is already
  // limited to 3.
  expect(count.value).toBe(MAX)
  expect(onTooMany).not.toHaveBeenCalled()

  await dispatchOnInput('focusout')
  expect(getInput().value).toBe(String(MAX))
  // The event comes with the correction, not with the typing, so the user isn't interrupted by a
  // message.
  expect(onTooMany).toHaveBeenCalledOnce()
})

test('an empty field counts as 1, and shows the 1 when the user leaves it', async () => {
  const { count, onTooFew } = await renderStepper(2)
  await replaceText('')
  // If the field were filled with 1 immediately, the user couldn't delete a digit to type another
  // one.
  expect(getInput().value).toBe('')
  expect(count.value).toBe(MIN)
  expect(onTooFew).not.toHaveBeenCalled()

  await dispatchOnInput('focusout')
  expect(getInput().value).toBe(String(MIN))
  // Leaving the field empty counts as an attempt to go below 1, although the count was 1 before.
  expect(onTooFew).toHaveBeenCalledOnce()
})

test('the stepper accepts only digits', async () => {
  const { count } = await renderStepper(1)
  await replaceText('2a')
  // The letter disappears at once, without waiting for the user to leave the field.
  expect(getInput().value).toBe('2')
  expect(count.value).toBe(2)
})
