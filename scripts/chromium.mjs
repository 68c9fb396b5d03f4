import { execFileSync, spawnSync } from 'node:child_process'

/** The headless shell comes first, because it opens pages more than twice as fast as a complete browser. */
const COMMANDS = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

/**
 * Finds Chromium for the browser tests, or installs it. Returns the command to start it, or `undefined` for the browser that
 * Playwright installs and finds by itself. The environment variable `CHROMIUM` takes precedence.
 */
export function getOrInstallChromium() {
  const installedCommand = findInstalledCommand()
  if (installedCommand) return installedCommand

  const canInstallPackages = process.getuid?.() === 0 && findCommand('apt-get') !== undefined
  if (canInstallPackages) {
    installWithApt()
    const newCommand = findInstalledCommand()
    if (newCommand) return newCommand
  }

  if (installWithPlaywright({ withSystemLibraries: canInstallPackages })) return undefined
  console.error(
    "The browser tests need Chromium, which couldn't be installed. Set CHROMIUM to the command that starts it.",
  )
  process.exit(1)
}

function findInstalledCommand() {
  const candidates = process.env.CHROMIUM ? [process.env.CHROMIUM, ...COMMANDS] : COMMANDS
  return candidates.map(findCommand).find(Boolean)
}

/** Returns the path of a command, or `undefined`. */
function findCommand(name) {
  try {
    return execFileSync('sh', ['-c', 'command -v "$1"', 'sh', name], { encoding: 'utf8' }).trim()
  } catch {
    return undefined
  }
}

function installWithApt() {
  console.log('Installing Chromium for the browser tests …')
  const install = 'DEBIAN_FRONTEND=noninteractive apt-get install -y -qq chromium-headless-shell fonts-noto-cjk'
  spawnSync('sh', ['-c', `apt-get update -qq && ${install}`], { stdio: ['ignore', 'ignore', 'inherit'] })
}

/** If the browser is already installed, this does nothing and needs no network. */
function installWithPlaywright({ withSystemLibraries }) {
  const args = ['node_modules/@playwright/test/cli.js', 'install', '--only-shell', 'chromium']
  if (withSystemLibraries) args.push('--with-deps')
  return spawnSync(process.execPath, args, { stdio: 'inherit' }).status === 0
}
