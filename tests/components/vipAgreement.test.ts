import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import VipAgreement from '@/components/protocol/VipAgreement.vue'
import { renderOnPage } from '../support/renderOnPage'

/** Renders the checkbox, taps it, and returns the events that it has emitted. */
async function tapCheckbox(isChecked: boolean) {
  const onUpdate = vi.fn()
  const onChooseAgreement = vi.fn()
  await renderOnPage(() => h(VipAgreement, { value: isChecked, 'onUpdate:value': onUpdate, onChooseAgreement }))
  document.querySelector<HTMLElement>('[role=checkbox]')!.click()
  return { onUpdate, onChooseAgreement }
}

test('a tap unchecks the checkbox', async () => {
  const { onUpdate, onChooseAgreement } = await tapCheckbox(true)
  expect(onUpdate.mock.calls).toEqual([[false]])
  expect(onChooseAgreement).not.toHaveBeenCalled()
})

test('a tap on the unchecked checkbox lets the parent decide', async () => {
  const { onUpdate, onChooseAgreement } = await tapCheckbox(false)
  expect(onUpdate).not.toHaveBeenCalled()
  expect(onChooseAgreement.mock.calls).toEqual([[true]])
})
