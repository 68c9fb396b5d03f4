import { expect, test } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import Overlay from '@/components/prompts/Overlay.vue'
import { getButton, renderOnPage } from '../support/renderOnPage'

test('an overlay takes the focus when it opens, and returns it when it closes', async () => {
  const props = reactive({ show: false, label: '名片' })
  await renderOnPage(() => h('div', [h('button', '打开'), h(Overlay, props)]))
  getButton('打开').focus()

  props.show = true
  await nextTick()
  expect(document.activeElement?.getAttribute('aria-label')).toBe('名片')

  props.show = false
  await nextTick()
  expect(document.activeElement).toBe(getButton('打开'))
})
