/*
 * Mounts dialogs and overlays inside a minimal page and checks blocking an author, the hint about
 * sensitive words and the handling of focus. `show` creates a fresh app for each test and keeps it
 * in `app`, which is unmounted afterwards. The server call for blocking is mocked, so a test
 * decides whether it is refused.
 */
import { createApp, defineComponent, h, nextTick, reactive, type VNode } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { addHomeworkBlacklist } from '@/apis/study'
import { RequestError } from '@/apis/http'
import BlockDialog from '@/features/lessons/board/BlockDialog.vue'
import Overlay from '@/components/prompts/Overlay.vue'
import SensitiveWords from '@/components/prompts/SensitiveWords.vue'
import { createPage, providePage } from '@/navigation/page'

vi.mock('@/apis/study', () => ({ addHomeworkBlacklist: vi.fn() }))

const page = createPage({ path: 'pages/any/Any', query: {} }, {})
let app: ReturnType<typeof createApp>
const show = (draw: () => VNode) => {
  app = createApp(
    defineComponent(() => {
      // Components drawn below can inject the page, and find an element whose id contains the
      // page's key.
      providePage(page)
      return () => [h('div', { id: `layer-${page.key}` }), draw()]
    }),
  )
  app.mount(document.body)
  return nextTick()
}
const button = (text: string) => [...document.querySelectorAll('button')].find((one) => one.textContent === text)!
// Clears recorded calls as well as planned results. Without a planned result the mock returns
// undefined, which counts as success.
beforeEach(() => vi.mocked(addHomeworkBlacklist).mockReset())
afterEach(() => app.unmount())

test('an author is blocked once, also without a reason; a refusal leaves the dialog open', async () => {
  const blocked = vi.fn()
  const author = { messageUserId: 5 }
  await show(() => h(BlockDialog, { author, onBlocked: blocked }))
  // Applies to the first call alone, so the second attempt goes through.
  vi.mocked(addHomeworkBlacklist).mockRejectedValueOnce(
    new RequestError('用户不存在', 'rejected', { code: 1, isSilent: true }),
  )
  button('确认').click()
  // A timer runs after the pending promise callbacks, so the refusal has been handled by then.
  await new Promise((done) => setTimeout(done))
  expect([blocked.mock.calls.length, button('确认').disabled]).toEqual([0, false])
  // Two clicks in a row without waiting must send a single request. With the refused one before,
  // that makes the two calls expected below.
  button('确认').click()
  button('确认').click()
  await vi.waitFor(() => expect(blocked).toHaveBeenCalledOnce())
  expect(vi.mocked(addHomeworkBlacklist).mock.calls).toEqual([
    [{ blackUserId: 5, reason: '' }],
    [{ blackUserId: 5, reason: '' }],
  ])
})

test('the hint keeps its excerpts while no new words are known, and shows markup as text', async () => {
  const props = reactive({ show: true, text: '本品包治百病<b>真的</b>', words: ['包治百病'] })
  await show(() => h(SensitiveWords, props))
  const hint = () => document.querySelector('.hint')!
  // The hint may take longer to appear than the one second that `waitFor` allows by default. The
  // tags are found in `textContent`, so they were shown as text and not parsed.
  await vi.waitFor(() => expect(hint().textContent).toContain('包治百病<b>真的</b>'), { timeout: 4000 })
  // Simulates a moment without known words, during which the old excerpts have to stay.
  props.words = []
  await nextTick()
  expect(hint().textContent).toContain('包治百病')
})

test('a layer takes the focus and gives it back', async () => {
  const props = reactive({ show: false, label: '名片' })
  await show(() => h('div', [h('button', '打开'), h(Overlay, props)]))
  // The overlay is recognized by its label. The button has none, so its text is used.
  const focus = () => document.activeElement?.getAttribute('aria-label') ?? document.activeElement?.textContent
  button('打开').focus()
  for (const [shown, focused] of [
    [true, '名片'],
    [false, '打开'],
  ] as const) {
    props.show = shown
    await nextTick()
    expect(focus()).toBe(focused)
  }
})
