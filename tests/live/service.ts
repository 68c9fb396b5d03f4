import { vi } from 'vitest'

/** A body, an HTTP status, or no network. */
export type Said = object | number | 'offline'

/** Answers requests by a word of their address, and notes them. What isn't named finds no network. */
export function fakeService(answers: Record<string, Said>) {
  const asked: Array<{ name: string; url: string; body: string; headers: Record<string, string> }> = []
  vi.stubGlobal('fetch', async (url: string, { body, headers }: (typeof asked)[number]) => {
    const name = Object.keys(answers).find((word) => url.includes(word)) ?? url
    asked.push({ name, url, body, headers })
    const said = answers[name] ?? 'offline'
    if (said === 'offline') throw new TypeError('Failed to fetch')
    return {
      status: typeof said === 'number' ? said : 200,
      json: async () => said,
      text: async () => JSON.stringify(said),
    }
  })
  return asked
}

export const ok = (data: object) => ({ code: 0, data })
