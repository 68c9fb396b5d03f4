// Brings the packages up to what the lock file asks for; nothing but Node is needed before.
import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'

const packagesIn = (file) => {
  try {
    return JSON.parse(readFileSync(file, 'utf8')).packages
  } catch {
    return {}
  }
}

/** Other systems' builds of a package are optional and stay away. */
const isComplete = () => {
  const there = packagesIn('node_modules/.package-lock.json')
  return Object.entries(packagesIn('package-lock.json')).every(
    ([path, { version, optional }]) => !path || optional || there[path]?.version === version,
  )
}

export function ensureInstalled() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) {
    console.error(`Node ${process.versions.node} is too old: install Node 20.19 or newer.`)
    process.exit(1)
  }
  if (isComplete()) return
  console.log('Installing packages …')
  try {
    execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
      stdio: 'inherit',
      shell: process.platform === 'win32',
    })
  } catch {
    console.error("The packages couldn't be installed. Is the npm registry within reach?")
    process.exit(1)
  }
}
