import { expect, test, vi } from 'vitest'
import { parseScannedLink } from '@/pages/home/scanQRcode/scannedLinks'
import { scanWithCamera } from '@/platform/scanner'

const SITE = 'https://m.velmora.example'
const VIDEO_TAB = '/pages/home/swiperVideoList/SwiperVideoList'

test.each([
  ['a page with a query', `${SITE}${VIDEO_TAB}?promoteId=34&vId=12`, { promoteId: '34', vId: '12' }],
  ['a page without a query', `${SITE}/pages/mine/mine`, {}],
])('a scanned link to %s is accepted', (_, text, query) => {
  expect(parseScannedLink(text, SITE)?.query).toEqual(query)
})

test.each([
  ['a page that does not exist', `${SITE}/pages/nowhere/Nowhere`],
  ['a site whose name starts with that of the app', `${SITE}.theirs.example${VIDEO_TAB}`],
  ['a site with the name of the app as user name', `${SITE}@theirs.example${VIDEO_TAB}`],
  ['another site with the address of the app in its query', `https://theirs.example/?to=${SITE}${VIDEO_TAB}`],
  ['a link after other text', `看看 ${SITE}${VIDEO_TAB}`],
  ['an empty text', ''],
])('a scanned code with %s is not accepted', (_, text) => {
  expect(parseScannedLink(text, SITE)).toBeUndefined()
})

test("the phone's scanner stops after the first code", () => {
  const listeners: Record<string, (text: string) => void> = {}
  const call = vi.fn(async () => undefined)
  const on = (event: string, listener: (text: string) => void) => {
    listeners[event] = listener
    return () => {}
  }
  vi.stubGlobal('velmoraBridge', { call, on })
  const callbacks = { onRead: vi.fn(), onError: vi.fn() }
  const stop = scanWithCamera(document.createElement('video'), callbacks)
  listeners.scanned('一')
  listeners.scanned('二')
  stop()
  expect(callbacks.onRead.mock.calls).toEqual([['一']])
  const bridgeCalls = call.mock.calls.flat().filter(Boolean)
  expect(bridgeCalls).toEqual(['startScanner', 'stopScanner'])
})
