/*
 * Checks that the handling of a long press on one button doesn't swallow the next tap on another
 * one. Pointer events are dispatched by hand, and no click follows the first `lift`.
 */
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { createLongPressHandlers } from '@/components/longPress/longPress'
import { getButton, renderOnPage } from '../support/renderOnPage'

const press = (name: string) =>
  getButton(name).dispatchEvent(new MouseEvent('pointerdown', { button: 0, bubbles: true }))
const lift = (name: string) => getButton(name).dispatchEvent(new MouseEvent('pointerup', { bubbles: true }))

test('a tap right after a long press counts, even if the phone has sent no click for the long press', async () => {
  const onLongPress = vi.fn()
  const onTap = vi.fn()
  await renderOnPage(() =>
    h('div', [h('button', createLongPressHandlers(onLongPress), '头像'), h('button', { onClick: onTap }, '精选')]),
  )
  press('头像')
  await vi.waitFor(() => expect(onLongPress).toHaveBeenCalled())
  lift('头像')

  press('精选')
  lift('精选')
  // `click()` fires no pointer events, so `press` and `lift` have to come before it to make a
  // complete tap.
  getButton('精选').click()
  expect(onTap).toHaveBeenCalledTimes(1)
})
