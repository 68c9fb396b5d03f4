/*
 * Checks, with a fake `velmoraBridge`, that a scan reports one code and stops the scanner once.
 */
import { expect, test, vi } from 'vitest'
import { scanWithCamera } from '@/platform/scanner'

test("the phone's scanner stops after the first code", () => {
  const listeners: Record<string, (text: string) => void> = {}
  const call = vi.fn(async (_method: string) => undefined)
  // Unsubscribing does nothing here, so the second code still reaches the listener, which has to
  // ignore it.
  const on = (event: string, listener: (text: string) => void) => {
    listeners[event] = listener
    return () => {}
  }
  vi.stubGlobal('velmoraBridge', { call, on })
  const callbacks = { onRead: vi.fn(), onError: vi.fn() }
  const stop = scanWithCamera(document.createElement('video'), callbacks)
  listeners.scanned('一')
  listeners.scanned('二')
  expect(callbacks.onRead.mock.calls).toEqual([['一']])

  stop() // The scanner has stopped already, so this must not stop it again.
  const calledMethods = call.mock.calls.map(([method]) => method)
  // The whole list is compared, so a second `stopScanner` would fail.
  expect(calledMethods).toEqual(['startScanner', 'stopScanner'])
})
