/*
 * Checks how an overlay deals with the focus, and that the click which ends a long press doesn't
 * close it at once. A reactive object serves as the props, so a test opens or closes the overlay
 * by changing `show` and waiting for the next render.
 */
import { expect, test, vi } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import { createLongPressHandlers } from '@/components/longPress/longPress'
import Overlay from '@/components/prompts/Overlay.vue'
import { getButton, renderOnPage } from '../support/renderOnPage'

test('an overlay takes the focus when it opens, and returns it when it closes', async () => {
  const props = reactive({ show: false, label: '名片' })
  await renderOnPage(() => h('div', [h('button', '打开'), h(Overlay, props)]))
  // Gives the overlay a focused element to return to when it closes.
  getButton('打开').focus()

  props.show = true
  await nextTick()
  expect(document.activeElement?.getAttribute('aria-label')).toBe('名片')

  props.show = false
  await nextTick()
  expect(document.activeElement).toBe(getButton('打开'))
})

test('an overlay that opens on a long press stays open when the finger is lifted', async () => {
  const props = reactive({ show: false, label: '名片', onClose: vi.fn() })
  const open = vi.fn(() => {
    props.show = true
  })
  await renderOnPage(() => h('div', [h('button', createLongPressHandlers(open), '打开'), h(Overlay, props)]))
  getButton('打开').dispatchEvent(new MouseEvent('pointerdown', { button: 0 }))
  await vi.waitFor(() => expect(open).toHaveBeenCalled())
  // `open` has only set `show`. The overlay must be rendered before the click below can find it.
  await nextTick()

  // The overlay now covers the button, so the click that follows hits the overlay.
  window.dispatchEvent(new MouseEvent('pointerup'))
  // Stands for the click that a browser sends when the finger is lifted.
  document.querySelector<HTMLElement>('[aria-label=名片]')!.click()
  expect(props.onClose).not.toHaveBeenCalled()
})
