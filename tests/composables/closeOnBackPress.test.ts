import { expect, test } from 'vitest'
import { nextTick, reactive } from 'vue'
import { closeOnBackPress } from '@/composables'
import { interceptBack } from '@/navigation'
import { runInPage } from '../support/runInPage'

test('the back key closes what opened last, and then the page', async () => {
  const isOpen = reactive({ sheet: false, menu: false })
  await runInPage(() => {
    for (const name of ['sheet', 'menu'] as const) {
      closeOnBackPress(
        () => isOpen[name],
        () => {
          isOpen[name] = false
        },
      )
    }
  })
  isOpen.menu = true
  await nextTick()
  isOpen.sheet = true
  await nextTick()

  expect(interceptBack()).toBe(true)
  expect(isOpen).toEqual({ menu: true, sheet: false })
  await nextTick()
  expect(interceptBack()).toBe(true)
  expect(isOpen).toEqual({ menu: false, sheet: false })
  await nextTick()
  expect(interceptBack(), 'the page must close').toBe(false)
})
