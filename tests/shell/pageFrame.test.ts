import { afterEach, expect, test, vi } from 'vitest'
import { h, onMounted, ref } from 'vue'
import { onShow, onUnload, relaunch, topPage, usePage } from '@/navigation'
import { runInPage } from '../support/runInPage'

const getVisibleContent = () => document.querySelector<HTMLElement>('.frame:not(.off) .scroller')!

afterEach(() => vi.restoreAllMocks())

test.each(['setup', 'first rendering', 'update'])(
  'a page that throws an error in its %s shows a notice, from which the user can open it again',
  async (failingStep) => {
    const logError = vi.spyOn(console, 'error').mockImplementation(() => {})
    const error = new Error('no title')
    const shouldThrow = ref(failingStep !== 'update')
    const handleShow = vi.fn()
    const handleUnload = vi.fn()
    const setup = () => {
      onShow(handleShow)
      onUnload(handleUnload)
      if (shouldThrow.value && failingStep === 'setup') throw error
    }
    const renderContent = () => {
      if (shouldThrow.value) throw error
      return h('p', '课程')
    }
    await runInPage(setup, { component: renderContent })
    // The update fails after the page has been rendered once.
    if (failingStep === 'update') shouldThrow.value = true
    await vi.waitFor(() => expect(getVisibleContent().textContent).toContain('页面出了点问题'))
    expect(logError.mock.calls).toEqual([[error]])
    expect(handleUnload, 'the notice has replaced the page').toHaveBeenCalledOnce()

    shouldThrow.value = false
    handleShow.mockClear() // Before its update failed, the page was shown.
    const retryButton = getVisibleContent().querySelector('button')!
    retryButton.click()
    await vi.waitFor(() => expect(getVisibleContent().textContent).toBe('课程'))
    await vi.waitFor(() => expect(handleShow).toHaveBeenCalledOnce())
  },
)

test('`page.scroller` is set before the `onMounted` hooks of a page run', async () => {
  const scrollerClasses: Array<string | undefined> = []
  await runInPage(() => {
    const page = usePage()
    onMounted(() => scrollerClasses.push(page.scroller?.className))
  })
  // The second time, the page's code is already loaded, so the page is mounted earlier.
  await relaunch(topPage.value!.path)
  expect(scrollerClasses).toEqual(['scroller', 'scroller'])
})
