/*
 * Makes a page throw at three different moments and checks that a notice with a button replaces
 * it, and that the button starts the page again.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { onShow, onUnload } from '@/navigation'
import { runInPage } from '../support/runInPage'

const screen = () => document.querySelector<HTMLElement>('.frame:not(.off) .scroller')!
afterEach(() => vi.restoreAllMocks())

test.each(['setup', 'first drawing', 'later drawing'])(
  'a page that throws in its %s shows the notice, and starts anew from there',
  async (when) => {
    const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
    const fault = new Error('no title')
    // For a later drawing, the page first has to appear intact. Setting the ref to true afterwards
    // makes it draw again and throw.
    const faulty = ref(when !== 'later drawing')
    const [shown, ended] = [vi.fn(), vi.fn()]
    const component = () => {
      if (faulty.value) throw fault
      return h('p', '课程')
    }
    await runInPage(
      () => {
        onShow(shown)
        onUnload(ended)
        if (faulty.value && when === 'setup') throw fault
      },
      { component },
    )
    faulty.value = true
    await vi.waitFor(() => expect(screen().textContent).toContain('页面出了点问题'))
    expect([logged.mock.calls, ended.mock.calls.length]).toEqual([[[fault]], 1])

    faulty.value = false
    // Forgets earlier calls, so that the 1 expected below can come only from the new start.
    shown.mockClear()
    screen().querySelector('button')!.click()
    await vi.waitFor(() => expect([screen().textContent, shown.mock.calls.length]).toEqual(['课程', 1]))
  },
)
