/**
 * A backup of the login. iOS may empty the web view's local storage when the phone is short of space, and the user
 * would have to log in again.
 *
 * There are two copies. The phone keeps one outside the web view, where it is safe. The other one is in local storage,
 * because the app needs it as soon as it starts, and the phone answers later. `restoreSessionBackup` replaces the
 * second copy if it is lost.
 */

import { callNative, isPackagedApp } from './bridge'
import { addPhoneCommands } from './browser/phoneCommands'
import { platformStorage, storage } from './storage'

declare module './bridge' {
  interface BridgeCalls {
    /** Stores the backup, which is the whole session in spite of the name. An empty string removes it. */
    keepToken(backup: string): void
    /** Returns the backup, or an empty string if there is none. */
    keptToken(): string
  }
}

const BACKUP_KEY = 'token'

/** Replaces both copies. */
export function saveSessionBackup(backup: object) {
  platformStorage.set(BACKUP_KEY, backup)
  // If the phone fails to store its copy, there is still the one in local storage.
  if (isPackagedApp()) callNative('keepToken', JSON.stringify(backup)).catch(() => undefined)
}

export function removeSessionBackup() {
  platformStorage.remove(BACKUP_KEY)
  if (isPackagedApp()) callNative('keepToken', '').catch(() => undefined)
}

/** Returns the copy in local storage. */
export const getSessionBackup = <T>() => platformStorage.get<T>(BACKUP_KEY)

/** Replaces the copy in local storage by that of the phone, if it is lost. */
export async function restoreSessionBackup() {
  if (!isPackagedApp()) return
  const backup = await callNative('keptToken').catch(() => '')
  // The user may have logged in meanwhile, which has stored a new backup. The phone's copy is a JSON text, which
  // `storage` decodes when it is read.
  if (backup && !getSessionBackup()) platformStorage.set(BACKUP_KEY, backup)
}

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    /** Empties the web view's storage, as iOS does when space is short, and restarts the app. */
    emptyStorage?(): void
  }
}
addPhoneCommands({
  emptyStorage() {
    // Browsers have no storage outside the web view. The mocks use `platformStorage` in its place, so it stays.
    storage.clear({ except: platformStorage.ownsKey })
    location.reload()
  },
})
