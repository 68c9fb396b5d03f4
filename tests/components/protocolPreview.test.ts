import { beforeEach, expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import ProtocolPreview from '@/components/protocol/ProtocolPreview.vue'
import { advanceTime } from '../support/clock'
import { getButton, hasButton, renderOnPage } from '../support/renderOnPage'

const createResponse = async () =>
  new Response(JSON.stringify({ code: 0, msg: '', data: { agreementVo: { content: '<p>条款</p>' } } }))
const fetchAgreement = vi.fn<() => Promise<Response>>()

const isShown = ref(false)
const onAccept = vi.fn()
const onCancel = vi.fn()

/** Renders the popup, which is closed at first. */
const renderPopup = () => renderOnPage(() => h(ProtocolPreview, { show: isShown.value, onClose: onAccept, onCancel }))
async function openPopup() {
  isShown.value = true
  await advanceTime(10)
}
async function closePopup() {
  isShown.value = false
  await advanceTime(500)
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  vi.stubGlobal('fetch', fetchAgreement.mockImplementation(createResponse))
  isShown.value = false
  return () => vi.useRealTimers()
})

test('the agreement can be accepted after five seconds, each time the popup opens', async () => {
  await renderPopup()
  for (const openingCount of [1, 2]) {
    await openPopup()
    await advanceTime(4500)
    expect(getButton('我已阅读并同意(1秒)').disabled).toBe(true)
    await advanceTime(500)
    getButton('我已阅读并同意').click()
    expect(onAccept).toHaveBeenCalledTimes(openingCount)
    await closePopup()
  }
  expect(fetchAgreement).toHaveBeenCalledTimes(2)
  expect(onCancel).not.toHaveBeenCalled()
})

test('if the agreement can’t be loaded, the user can close the popup or try again, but not accept', async () => {
  fetchAgreement.mockRejectedValueOnce(new Error('offline'))
  await renderPopup()
  await openPopup()
  await advanceTime(6000)
  expect(hasButton('我已阅读并同意')).toBe(false)
  getButton('关闭').click()
  expect(onCancel).toHaveBeenCalledOnce()
  expect(onAccept).not.toHaveBeenCalled()

  getButton('重新加载').click()
  await advanceTime(10)
  expect(document.body.textContent).toContain('条款')
  expect(hasButton('我已阅读并同意(5秒)')).toBe(true)
})

test('the text scrolls by itself until the user scrolls it', async () => {
  vi.stubGlobal('matchMedia', () => ({ matches: false })) // The phone isn't set to reduced motion.
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(400)
  vi.spyOn(HTMLElement.prototype, 'scrollHeight', 'get').mockReturnValue(2000)
  await renderPopup()
  await openPopup()
  const textArea = document.querySelector('.area')!
  await advanceTime(1500)
  const scrollTop = textArea.scrollTop
  expect(scrollTop).toBeGreaterThan(40)

  textArea.dispatchEvent(new Event('scroll')) // The browser sends this event for the automatic scrolling, too.
  await advanceTime(100)
  expect(textArea.scrollTop).toBeGreaterThan(scrollTop)

  textArea.scrollTop = 20
  textArea.dispatchEvent(new Event('scroll'))
  await advanceTime(1000)
  expect(textArea.scrollTop).toBe(20)
})
