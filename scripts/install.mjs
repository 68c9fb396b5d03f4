// Brings the packages up to what the lock file asks for; nothing but Node is needed before.
import { execFileSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { createHash } from 'node:crypto'

export function ensureInstalled() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) {
    console.error(`Node ${process.versions.node} is too old: install Node 20.19 or newer.`)
    process.exit(1)
  }
  const wanted = createHash('sha1').update(readFileSync('package-lock.json')).digest('hex'), mark = 'node_modules/.installed'
  if (existsSync(mark) && readFileSync(mark, 'utf8') === wanted) return
  console.log('Installing packages …')
  try {
    execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], { stdio: 'inherit', shell: process.platform === 'win32' })
  } catch {
    console.error('The packages couldn\'t be installed. Is the npm registry within reach?')
    process.exit(1)
  }
  writeFileSync(mark, wanted)
}
