/** Tests requests without a signature, which the app sends to services other than the platform's server. */

import { expect, test, vi } from 'vitest'
import { sendUnsigned } from '@/apis/unsigned'

/** Sends the status, and then only a part of the body until the request is aborted. */
function respondPartially(_url: string, { signal }: RequestInit) {
  const body = new ReadableStream({
    start(controller) {
      controller.enqueue(new TextEncoder().encode('{"code":'))
      signal!.addEventListener('abort', () => controller.error(signal!.reason))
    },
  })
  return Promise.resolve(new Response(body))
}

test('a response that is incomplete when the time is up counts as a failure', async () => {
  vi.stubGlobal('fetch', respondPartially)
  await expect(sendUnsigned('https://live.example/', { timeoutMs: 10 })).rejects.toThrow('abort')
})

test('the body is an empty object if the service sends something else', async () => {
  vi.stubGlobal('fetch', async () => new Response('<html>', { status: 404 }))
  expect(await sendUnsigned('https://live.example/')).toEqual({ status: 404, body: {} })
})
