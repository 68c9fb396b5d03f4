// @vitest-environment node
import { spawn } from 'node:child_process'
import { setTimeout as wait } from 'node:timers/promises'
import { expect, onTestFinished, test } from 'vitest'

// Test runs at the same time have different process ids, and therefore different ports.
const PORT = String(20_000 + (process.pid % 10_000))
const URL = `http://localhost:${PORT}/`
const RESPONSE_TIMEOUT_MS = 20_000

/** Sends requests until the server accepts one. Returns the status of that response, or `timeout` if none arrives. */
async function getFirstResponse(method: 'GET' | 'HEAD'): Promise<number | 'timeout'> {
  for (;;) {
    try {
      const { status } = await fetch(URL, { method, signal: AbortSignal.timeout(RESPONSE_TIMEOUT_MS) })
      return status
    } catch (error) {
      if ((error as Error).name === 'TimeoutError') return 'timeout'
      await wait(20) // The server isn't listening yet.
    }
  }
}

test('`npm start` responds to every request that it accepts, also to the first ones', { timeout: 60_000 }, async () => {
  // With Vitest's value of NODE_ENV, Vite would prepare the packages again, and disturb an `npm start` that is already
  // running.
  const env = { ...process.env, NODE_ENV: undefined, PORT }
  const server = spawn(process.execPath, ['scripts/start.mjs'], { env, stdio: 'ignore' })
  onTestFinished(() => void server.kill())
  const statuses = await Promise.all([getFirstResponse('GET'), getFirstResponse('HEAD')])
  expect(statuses).toEqual([200, 200])
})
