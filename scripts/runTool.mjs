import { spawn } from 'node:child_process'

/**
 * Runs a tool that is written for Node. Resolves with true if the tool was successful.
 *
 * Several tools can run at the same time, so the output of each is printed after it has ended, and only if it has
 * failed. Messages of `progress.mjs` are printed immediately.
 */
export function runTool(title, args, env = {}) {
  const startedAt = Date.now()
  const child = spawn(process.execPath, args, {
    env: { ...process.env, NO_COLOR: '1', ...env },
    stdio: ['ignore', 'pipe', 'pipe', 'ipc'],
  })

  let output = ''
  const collectOutput = (text) => {
    output += text
  }
  child.stdout.on('data', collectOutput)
  child.stderr.on('data', collectOutput)
  child.on('message', (message) => console.log(`  ${title}: ${message}`))

  return new Promise((resolve) => {
    child.on('close', (exitCode) => {
      const isSuccessful = exitCode === 0
      const seconds = Math.round((Date.now() - startedAt) / 1000)
      console.log(`${isSuccessful ? '✓' : '✗'} ${title} (${seconds} s)`)
      if (!isSuccessful) console.log(output)
      resolve(isSuccessful)
    })
  })
}
