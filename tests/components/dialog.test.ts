import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import Dialog from '@/components/prompts/Dialog.vue'
import { interceptBack } from '@/navigation'
import { runInPage } from '../support/runInPage'

test.each([
  { title: 'cancels a dialog with the button "取消"', props: {}, event: 'cancel' },
  { title: 'leaves a dialog open whose button says "确认退出"', props: { cancelText: '确认退出' }, event: 'back' },
  { title: 'lets the page close a dialog that only informs the user', props: { hideCancel: true }, event: 'back' },
])('the back key $title', async ({ props, event }) => {
  const onCancel = vi.fn()
  const onBack = vi.fn()
  const dialog = () => h(Dialog, { show: true, title: '提示', ...props, onCancel, onBack })
  await runInPage(() => undefined, { component: dialog })

  expect(interceptBack(), 'the page would close').toBe(true)
  expect(onCancel).toHaveBeenCalledTimes(event === 'cancel' ? 1 : 0)
  expect(onBack).toHaveBeenCalledTimes(event === 'back' ? 1 : 0)
})
