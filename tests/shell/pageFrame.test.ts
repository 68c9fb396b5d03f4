/** The frame around each page: the notice after an error, and the element that scrolls. */

import { afterEach, expect, test, vi } from 'vitest'
import { h, onMounted, ref } from 'vue'
import { onShow, onUnload, relaunch, topPage, usePage } from '@/navigation'
import { runInPage } from '../support/runInPage'

// Frames of pages that the user can't see have the class `off`.
const getVisibleContent = () => document.querySelector<HTMLElement>('.frame:not(.off) .scroller')!

afterEach(() => vi.restoreAllMocks())

test.each(['setup', 'first rendering', 'update'])(
  'a page that throws an error in its %s shows a notice, from which the user can open it again',
  async (failingStep) => {
    const logError = vi.spyOn(console, 'error').mockImplementation(() => {})
    const error = new Error('no title')
    const failsInSetup = failingStep === 'setup'
    const failsInUpdate = failingStep === 'update'
    // An update can only fail after a first rendering that has worked.
    const isBroken = ref(!failsInUpdate)
    const handleShow = vi.fn()
    const handleUnload = vi.fn()
    const setup = () => {
      onShow(handleShow)
      onUnload(handleUnload)
      if (isBroken.value && failsInSetup) throw error
    }
    const renderContent = () => {
      if (isBroken.value) throw error
      return h('p', '课程')
    }
    await runInPage(setup, { component: renderContent })
    if (failsInUpdate) isBroken.value = true
    await vi.waitFor(() => expect(getVisibleContent().textContent).toContain('页面出了点问题'))
    expect(logError.mock.calls).toEqual([[error]])
    expect(handleUnload, 'the notice has replaced the page').toHaveBeenCalledOnce()

    isBroken.value = false
    handleShow.mockClear() // A page whose update has failed was shown before.
    const retryButton = getVisibleContent().querySelector('button')!
    retryButton.click()
    await vi.waitFor(() => expect(getVisibleContent().textContent).toBe('课程'))
    await vi.waitFor(() => expect(handleShow).toHaveBeenCalledOnce())
  },
)

test('`page.scroller` is set before the `onMounted` hooks of a page run', async () => {
  const wasScrollerSet: boolean[] = []
  await runInPage(() => {
    const page = usePage()
    onMounted(() => wasScrollerSet.push(page.scroller !== undefined))
  })
  // The second time, the page's code is already loaded, so the page is mounted earlier.
  await relaunch(topPage.value!.path)
  expect(wasScrollerSet).toEqual([true, true])
})
