/** Replaces `fetch` in unit tests, so that the app's requests get the responses that the test has chosen. */

import { vi } from 'vitest'

/**
 * An object is the JSON of a response with status 200. A number is the status of a response without JSON. `offline`
 * makes the request fail, as without a network.
 */
export type FakeResponse = object | number | 'offline'

interface SentRequest {
  /** The key of the response in `responses`, or the whole URL if there is no response for this request. */
  name: string
  url: string
  body: string
  headers: Record<string, string>
}

/**
 * Replaces `fetch` until the end of the test. Each key of `responses` is a part of the URLs that get this response,
 * such as `{ 'entry-ticket': 401 }`. If several keys match, the first one counts. All other requests fail. The test can
 * change `responses` at any time, because each request reads the current ones.
 *
 * Returns the list of requests. New requests are added to it.
 */
export function fakeFetch(responses: Partial<Record<string, FakeResponse>>): SentRequest[] {
  const requests: SentRequest[] = []
  vi.stubGlobal('fetch', async (url: string, { body, headers }: Pick<SentRequest, 'body' | 'headers'>) => {
    const name = Object.keys(responses).find((urlPart) => url.includes(urlPart)) ?? url
    requests.push({ name, url, body, headers })
    const response = responses[name] ?? 'offline'
    if (response === 'offline') throw new TypeError('Failed to fetch')
    // The app only uses these two members of a response.
    if (typeof response === 'number') return { status: response, text: async () => '' }
    return { status: 200, text: async () => JSON.stringify(response) }
  })
  return requests
}

/** The JSON with which the server reports success. */
export const success = (data: object | null) => ({ code: 0, data })
