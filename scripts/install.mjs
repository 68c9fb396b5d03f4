import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'

const MIN_NODE_VERSION = { major: 20, minor: 19 }

/** Installs missing or outdated packages. Only uses modules of Node, because it may run before the first installation. */
export function ensureInstalled() {
  assertNodeVersion()
  if (areAllPackagesInstalled()) return
  console.log('Installing packages …')
  try {
    execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
      stdio: 'inherit',
      shell: process.platform === 'win32',
    })
  } catch {
    exitWithError("The packages couldn't be installed. Can this computer reach the npm registry?")
  }
}

function assertNodeVersion() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  const { major: minMajor, minor: minMinor } = MIN_NODE_VERSION
  const isSupported = major > minMajor || (major === minMajor && minor >= minMinor)
  if (!isSupported) {
    exitWithError(`Node ${process.versions.node} is too old. Install Node ${minMajor}.${minMinor} or newer.`)
  }
}

/** Compares the lock file with the list that npm writes after an installation. */
function areAllPackagesInstalled() {
  const installed = readPackages('node_modules/.package-lock.json')
  return Object.entries(readPackages('package-lock.json')).every(([path, { version, optional }]) => {
    const isProject = path === ''
    // Optional packages are for other operating systems.
    return isProject || optional || installed[path]?.version === version
  })
}

function readPackages(lockFile) {
  try {
    return JSON.parse(readFileSync(lockFile, 'utf8')).packages
  } catch {
    return {}
  }
}

function exitWithError(message) {
  console.error(message)
  process.exit(1)
}
