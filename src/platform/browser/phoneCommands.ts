import { isPackagedApp } from '../bridge'

/**
 * Commands for the browser's console that simulate what can't be done by hand on a laptop, such as receiving a push
 * message: `phone.receivePushMessage()`. Each file that offers such commands declares them here, and adds them when it
 * loads. So they are all optional.
 */
export interface PhoneCommands {
  /** Prints all commands. */
  readonly help: void
}

declare global {
  interface Window {
    phone?: PhoneCommands
  }
}

/** Adds commands to `window.phone`. Does nothing in the packaged app. */
export function addPhoneCommands(commands: Partial<PhoneCommands>) {
  if (isPackagedApp()) return
  window.phone ??= {
    // A getter, so that `phone.help` works without parentheses.
    get help() {
      void import('./phoneCommandsHelp').then(({ printHelp }) => printHelp())
      return undefined
    },
  }
  Object.assign(window.phone, commands)
}
