import { execFileSync, spawnSync } from 'node:child_process'

/** The headless shell comes first, because it opens pages more than twice as fast as a complete browser. */
const COMMANDS = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

/**
 * Finds Chromium for the browser tests, or installs it. Returns the command to start it, or `undefined` for the browser
 * that Playwright installs and finds by itself. Developers can choose another browser with the environment variable
 * `CHROMIUM`.
 */
export function getOrInstallChromium() {
  const chosenCommand = process.env.CHROMIUM
  // If the chosen browser doesn't exist, Playwright reports that, and no other browser is used.
  if (chosenCommand) return findCommand(chosenCommand) ?? chosenCommand

  const installedCommand = findInstalledCommand()
  if (installedCommand) return installedCommand

  const canInstallPackages = process.getuid?.() === 0 && findCommand('apt-get') !== undefined
  if (canInstallPackages) {
    installWithApt()
    const newCommand = findInstalledCommand()
    if (newCommand) return newCommand
  }

  const isInstalled = installWithPlaywright({ withSystemLibraries: canInstallPackages })
  if (isInstalled) return undefined // Playwright finds its own browser.
  console.error(
    "The browser tests need Chromium, which couldn't be installed. Set CHROMIUM to the command that starts it.",
  )
  process.exit(1)
}

function findInstalledCommand() {
  for (const name of COMMANDS) {
    const command = findCommand(name)
    if (command) return command
  }
  return undefined
}

/** Returns the path of a command, or `undefined`. */
function findCommand(name) {
  try {
    // The second `sh` is only the name of the script. `$1` is the argument after it.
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

/** Installs Playwright's browser. If it is already installed, this does nothing and needs no network. */
function installWithPlaywright({ withSystemLibraries }) {
  const args = ['node_modules/@playwright/test/cli.js', 'install', '--only-shell', 'chromium']
  if (withSystemLibraries) args.push('--with-deps')
  return spawnSync(process.execPath, args, { stdio: 'inherit' }).status === 0
}
