import { addPhoneCommands } from './browser/phoneCommands'
import { callPhone, isPackagedApp } from './bridge'

/**
 * The string with which another app has opened this one: a link, or "success" or "error" after a payment. It stays the
 * same until it is cleared, so that it isn't handled twice.
 */

declare module './bridge' {
  interface BridgeCalls {
    launchArguments(): string
    clearLaunchArguments(): void
  }
}

let mockLaunchArguments = ''

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    /** Starts the app by a link, or reports the result of another app. */
    launch?(launchArguments: string): void
  }
}
addPhoneCommands({
  launch(launchArguments) {
    mockLaunchArguments = launchArguments
    dispatchEvent(new Event('phone:show'))
  },
})

export const getLaunchArguments = async () => (isPackagedApp() ? callPhone('launchArguments') : mockLaunchArguments)

export async function clearLaunchArguments() {
  if (isPackagedApp()) await callPhone('clearLaunchArguments')
  else mockLaunchArguments = ''
}

/** For the mocks of other apps, which report their result in the launch arguments. */
export function setMockLaunchArguments(launchArguments: string) {
  mockLaunchArguments = launchArguments
}
