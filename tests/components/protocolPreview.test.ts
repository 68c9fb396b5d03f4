import { createApp, defineComponent, h, ref } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import ProtocolPreview from '@/components/protocol/ProtocolPreview.vue'
import { createPage, providePage } from '@/navigation/page'
import { advanceTime } from '../support/clock'

const answer = (content: string) =>
  new Response(JSON.stringify({ code: 0, msg: '', data: { agreementVo: { content } } }))
const show = ref(false)
const said: string[] = []
const page = createPage({ path: 'pages/any/Any', query: {} }, {})
const button = (text: string) =>
  [...document.querySelectorAll('button')].find(
    (one) => one.textContent!.includes(text) || one.getAttribute('aria-label') === text,
  )
async function reopen() {
  show.value = false
  await advanceTime(500)
  show.value = true
  await advanceTime(10)
}

let app: ReturnType<typeof createApp>
beforeEach(() => {
  vi.useFakeTimers()
  show.value = false
  app = createApp(
    defineComponent(() => {
      providePage(page)
      return () => [
        h('div', { id: `layer-${page.key}` }),
        h(ProtocolPreview, {
          show: show.value,
          onClose: () => said.push('accepted'),
          onCancel: () => said.push('left'),
        }),
      ]
    }),
  )
  app.mount(document.body)
  said.length = 0
})
afterEach(() => {
  app.unmount()
  vi.useRealTimers()
})

test('an agreement can be accepted five seconds after it came, at every opening', async () => {
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => answer('<p>条款</p>')),
  )
  for (const times of [1, 2]) {
    await reopen()
    await advanceTime(4500)
    expect(button('我已阅读并同意(1秒)')!.disabled).toBe(true)
    await advanceTime(500)
    button('我已阅读并同意')!.click()
    expect(said).toHaveLength(times)
  }
  expect(said).toEqual(['accepted', 'accepted'])
  expect(fetch).toHaveBeenCalledTimes(2)
})

test('an agreement that does not come can be left or asked for again', async () => {
  vi.stubGlobal(
    'fetch',
    vi
      .fn()
      .mockRejectedValueOnce(new Error('offline'))
      .mockImplementation(async () => answer('<p>条款</p>')),
  )
  await reopen()
  await advanceTime(6000)
  expect(button('我已阅读并同意')).toBeUndefined()
  button('关闭')!.click()
  expect(said).toEqual(['left'])
  button('重新加载')!.click()
  await advanceTime(10)
  expect(document.body.textContent).toContain('条款')
  expect(button('我已阅读并同意(5秒)')).toBeDefined()
})

test('the text moves by itself until its reader takes over', async () => {
  vi.stubGlobal('matchMedia', () => ({ matches: false }))
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => answer('<p>条款</p>')),
  )
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(400)
  vi.spyOn(HTMLElement.prototype, 'scrollHeight', 'get').mockReturnValue(2000)
  await reopen()
  const area = document.querySelector('.area')!
  await advanceTime(1500)
  const reached = area.scrollTop
  expect(reached).toBeGreaterThan(40)
  area.dispatchEvent(new Event('scroll')) // its own step
  await advanceTime(100)
  expect(area.scrollTop).toBeGreaterThan(reached)
  area.scrollTop = 20
  area.dispatchEvent(new Event('scroll'))
  await advanceTime(1000)
  expect(area.scrollTop).toBe(20)
})
