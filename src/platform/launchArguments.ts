/**
 * The launch arguments are a single text, which another app passes when it opens this one: a link, or "success" or
 * "error" after a payment. The phone keeps this text until `clearLaunchArguments`. The code that handles the text has
 * to clear it, because the text would be handled again when the user next returns to the app.
 */

import { callNative, isPackagedApp } from './bridge'
import { addPhoneCommands } from './browser/phoneCommands'

declare module './bridge' {
  interface BridgeCalls {
    launchArguments(): string
    clearLaunchArguments(): void
  }
}

/** In a browser, this takes the place of the text that the phone keeps. */
let mockLaunchArguments = ''

export const getLaunchArguments = async () => (isPackagedApp() ? callNative('launchArguments') : mockLaunchArguments)

export async function clearLaunchArguments() {
  if (isPackagedApp()) await callNative('clearLaunchArguments')
  else mockLaunchArguments = ''
}

// The mock for browsers

/** Mocks of other apps call this with their result, before this app returns to the foreground. */
export function setMockLaunchArguments(launchArguments: string) {
  mockLaunchArguments = launchArguments
}

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    /** Simulates that another app opens this one by a link, or with the result of a payment. */
    launch?(launchArguments: string): void
  }
}
addPhoneCommands({
  launch(launchArguments) {
    setMockLaunchArguments(launchArguments)
    // `src/app/foreground.ts` then acts as if the user had just returned to the app.
    dispatchEvent(new Event('phone:show'))
  },
})
