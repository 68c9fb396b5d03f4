import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import ProtocolPreview from '@/components/protocol/ProtocolPreview.vue'
import { advanceTime } from '../support/clock'
import { getButton, hasButton, renderOnPage } from '../support/renderOnPage'

/** The user can accept the agreement only after this time. */
const COUNTDOWN_MS = 5000

const createAgreementResponse = async () =>
  new Response(JSON.stringify({ code: 0, msg: '', data: { agreementVo: { content: '<p>条款</p>' } } }))
const fetchAgreement = vi.fn<() => Promise<Response>>()

const isShown = ref(false)
const onAccept = vi.fn()
const onCancel = vi.fn()

/** Renders the popup, which is closed at first. Its event `close` means that the user has accepted the agreement. */
const renderPopup = () => renderOnPage(() => h(ProtocolPreview, { show: isShown.value, onClose: onAccept, onCancel }))
const waitForAgreement = () => advanceTime(10)
async function openPopup() {
  isShown.value = true
  await waitForAgreement()
}
async function closePopup() {
  isShown.value = false
  await advanceTime(500) // Waits for the animation.
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  fetchAgreement.mockImplementation(createAgreementResponse)
  vi.stubGlobal('fetch', fetchAgreement)
  isShown.value = false
})
afterEach(() => {
  vi.useRealTimers()
})

test('each time the popup opens, it loads the agreement, which can be accepted after five seconds', async () => {
  await renderPopup()
  for (const openingCount of [1, 2]) {
    await openPopup()
    await advanceTime(COUNTDOWN_MS - 500)
    expect(getButton('我已阅读并同意(1秒)').disabled).toBe(true)
    await advanceTime(500)
    getButton('我已阅读并同意').click()
    expect(onAccept).toHaveBeenCalledTimes(openingCount)
    expect(fetchAgreement).toHaveBeenCalledTimes(openingCount)
    await closePopup()
  }
  expect(onCancel).not.toHaveBeenCalled()
})

test('an agreement that can’t be loaded can’t be accepted, but the popup can be closed', async () => {
  fetchAgreement.mockRejectedValueOnce(new Error('offline'))
  await renderPopup()
  await openPopup()
  await advanceTime(COUNTDOWN_MS)
  expect(hasButton('我已阅读并同意')).toBe(false)
  getButton('关闭').click()
  expect(onCancel).toHaveBeenCalledOnce()
  expect(onAccept).not.toHaveBeenCalled()
})

test('the countdown starts when a retry has loaded the agreement', async () => {
  fetchAgreement.mockRejectedValueOnce(new Error('offline'))
  await renderPopup()
  await openPopup()
  await advanceTime(COUNTDOWN_MS)
  getButton('重新加载').click()
  await waitForAgreement()
  expect(document.body.textContent).toContain('条款')
  expect(hasButton('我已阅读并同意(5秒)')).toBe(true)
})

test('the text scrolls by itself until the user scrolls it', async () => {
  // The phone isn't set to reduced motion, as it is in all other tests.
  vi.stubGlobal('matchMedia', () => ({ matches: false }))
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(400)
  vi.spyOn(HTMLElement.prototype, 'scrollHeight', 'get').mockReturnValue(2000)
  await renderPopup()
  await openPopup()
  const textArea = document.querySelector('.area')!
  // The text starts to scroll after 500 ms, and moves by 3 px every 50 ms.
  await advanceTime(1500)
  const automaticScrollTop = textArea.scrollTop
  expect(automaticScrollTop).toBeGreaterThan(40)

  textArea.dispatchEvent(new Event('scroll')) // The browser sends this event for the automatic scrolling, too.
  await advanceTime(100)
  expect(textArea.scrollTop).toBeGreaterThan(automaticScrollTop)

  textArea.scrollTop = 20 // The user scrolls back.
  textArea.dispatchEvent(new Event('scroll'))
  await advanceTime(1000)
  expect(textArea.scrollTop).toBe(20)
})
