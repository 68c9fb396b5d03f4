import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'

/**
 * Installs missing or outdated packages. Only uses modules of Node, because it may run before the first installation.
 */
export function ensureInstalled() {
  assertNodeVersion()
  if (areAllPackagesInstalled()) return
  console.log('Installing packages …')
  try {
    execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
      stdio: 'inherit',
      shell: process.platform === 'win32', // On Windows, npm is a script, which only a shell can run.
    })
  } catch {
    exitWithError("The packages couldn't be installed. Can this computer reach the npm registry?")
  }
}

/** Ends the process unless Vite supports this version of Node: 20.19 or newer, 22.12 or newer, but not 21. */
function assertNodeVersion() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  const isSupported = (major === 20 && minor >= 19) || (major === 22 && minor >= 12) || major > 22
  if (!isSupported) {
    exitWithError(`Node ${process.versions.node} can't run this project. Install Node 22.12 or newer.`)
  }
}

/** Compares the lock file with the list that npm writes after an installation. */
function areAllPackagesInstalled() {
  const installed = readPackages('node_modules/.package-lock.json')
  return Object.entries(readPackages('package-lock.json')).every(([path, { version, optional }]) => {
    const isProject = path === ''
    // Most optional packages are for other operating systems, so npm doesn't install them here.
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
