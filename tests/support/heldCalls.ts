import { afterEach, beforeEach, vi } from 'vitest'
import { pass } from './clock'

interface Held {
  /** The last part of its path. */
  name: string
  fields: Record<string, string>
  settle(envelope: object | 'lost'): void
}

/** For races: every call of the file's tests waits until the test answers it, on a clock that the test moves. */
export function holdCalls() {
  const held: Held[] = []
  beforeEach(() => {
    held.length = 0
    localStorage.clear()
    vi.useFakeTimers()
    vi.stubGlobal(
      'fetch',
      (url: string, { body }: { body: string }) =>
        new Promise((answered, lost) =>
          held.push({
            name: url.slice(url.lastIndexOf('/') + 1),
            fields: Object.fromEntries(new URLSearchParams(body)),
            settle: (envelope) =>
              envelope === 'lost'
                ? lost(new TypeError())
                : answered({ status: 200, text: async () => JSON.stringify(envelope) }),
          }),
        ),
    )
  })
  afterEach(() => vi.useRealTimers())

  /** Settles the oldest call of this name, and answers what it sent. */
  async function reply(name: string, envelope: object | 'lost') {
    await pass()
    const at = held.findIndex((one) => one.name === name)
    if (at < 0) throw new Error(`Nobody has called ${name}.`)
    const [call] = held.splice(at, 1)
    call.settle(envelope)
    await pass()
    return call.fields
  }
  return {
    reply,
    answer: (name: string, data: unknown = null) => reply(name, { code: 0, data }),
    waiting: () => held.map(({ name }) => name),
  }
}
