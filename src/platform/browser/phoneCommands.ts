import { isPackagedApp } from '../bridge'

/**
 * Commands for the browser's console that simulate what a laptop can't do by hand, such as a push message:
 * `phone.pushReceive()`. Each file that offers such commands declares them here and adds them when it loads.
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

/** Puts commands on `window.phone`; does nothing in the packaged app. */
export function addPhoneCommands(commands: Partial<PhoneCommands>) {
  if (isPackagedApp()) return
  window.phone ??= {
    get help() {
      return void import('./phoneCommandsHelp').then(({ printHelp }) => printHelp())
    },
  }
  Object.assign(window.phone, commands)
}
