import { vi } from 'vitest'

/** How a fake server responds: with this JSON, with this HTTP status, or not at all because there is no network. */
export type FakeResponse = object | number | 'offline'

interface SentRequest {
  /** The key of the response in `responses`. */
  name: string
  url: string
  body: string
  headers: Record<string, string>
}

/**
 * Replaces `fetch`. `responses` contains a response for each part of a URL, such as `{ 'entry-ticket': 401 }`, and can be changed
 * during the test. All other requests find no network. Returns the list of requests, which grows with each of them.
 */
export function fakeFetch(responses: Record<string, FakeResponse>): SentRequest[] {
  const requests: SentRequest[] = []
  vi.stubGlobal('fetch', async (url: string, { body, headers }: SentRequest) => {
    const name = Object.keys(responses).find((urlPart) => url.includes(urlPart)) ?? url
    requests.push({ name, url, body, headers })
    const response = responses[name] ?? 'offline'
    if (response === 'offline') throw new TypeError('Failed to fetch')
    return {
      status: typeof response === 'number' ? response : 200,
      json: async () => response,
      text: async () => JSON.stringify(response),
    }
  })
  return requests
}

/** The JSON with which the server reports success. */
export const success = (data: object) => ({ code: 0, data })
