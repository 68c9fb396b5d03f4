// @vitest-environment node
import { spawn } from 'node:child_process'
import { expect, onTestFinished, test } from 'vitest'

const PORT = String(20_000 + (process.pid % 10_000))
const address = `http://localhost:${PORT}/`

/** What the first one hears who is let in at all. */
async function firstAnswer(method: string) {
  for (;;) {
    const heard = await fetch(address, { method, signal: AbortSignal.timeout(20_000) }).then(
      ({ status }) => status,
      ({ name }: Error) => name === 'TimeoutError' && 'nothing',
    )
    if (heard) return heard
    await new Promise((later) => setTimeout(later, 20))
  }
}

test('npm start answers from the first moment on', { timeout: 60_000 }, async () => {
  // With the tests' NODE_ENV it would prepare the packages anew, under an `npm start` that runs beside it.
  const env = { ...process.env, NODE_ENV: undefined, PORT }
  const app = spawn(process.execPath, ['scripts/start.mjs'], { env, stdio: 'ignore' })
  onTestFinished(() => void app.kill())
  expect(await Promise.all([firstAnswer('GET'), firstAnswer('HEAD')])).toEqual([200, 200])
})
