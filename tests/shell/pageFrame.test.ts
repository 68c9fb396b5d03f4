import { afterEach, expect, test, vi } from 'vitest'
import { h, onMounted, ref } from 'vue'
import { onShow, onUnload, relaunch, topPage, usePage } from '@/navigation'
import { runInPage } from '../support/runInPage'

const getContent = () => document.querySelector<HTMLElement>('.frame:not(.off) .scroller')!

afterEach(() => vi.restoreAllMocks())

test.each(['setup', 'first rendering', 'update'])(
  'a page that throws an error in its %s shows a notice, from which the user can open it again',
  async (failingStep) => {
    const logError = vi.spyOn(console, 'error').mockImplementation(() => {})
    const error = new Error('no title')
    const mustFail = ref(failingStep !== 'update')
    const handleShow = vi.fn()
    const handleUnload = vi.fn()
    const component = () => {
      if (mustFail.value) throw error
      return h('p', '课程')
    }
    await runInPage(
      () => {
        onShow(handleShow)
        onUnload(handleUnload)
        if (mustFail.value && failingStep === 'setup') throw error
      },
      { component },
    )
    mustFail.value = true
    await vi.waitFor(() => expect(getContent().textContent).toContain('页面出了点问题'))
    expect(logError.mock.calls).toEqual([[error]])
    expect(handleUnload).toHaveBeenCalledOnce()

    mustFail.value = false
    handleShow.mockClear()
    const retryButton = getContent().querySelector('button')!
    retryButton.click()
    await vi.waitFor(() => expect(getContent().textContent).toBe('课程'))
    await vi.waitFor(() => expect(handleShow).toHaveBeenCalledOnce())
  },
)

test('a page knows its scrolling element when it is mounted', async () => {
  const scrollerClasses: Array<string | undefined> = []
  await runInPage(() => {
    const page = usePage()
    onMounted(() => scrollerClasses.push(page.scroller?.className))
  })
  // The second time, the page's code is loaded already, so the page is mounted earlier.
  await relaunch(topPage.value!.path)
  expect(scrollerClasses).toEqual(['scroller', 'scroller'])
})
