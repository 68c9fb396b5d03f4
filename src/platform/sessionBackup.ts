import { addPhoneCommands } from './browser/phoneCommands'
import { callPhone, isPackagedApp } from './bridge'
import { runtimeStorage, storage } from './storage'

/**
 * A backup of the login, for iOS: the system may empty the web view's local storage when space is short, and
 * the user would have to log in again.
 *
 * There are two copies of the backup. The phone stores one outside the web view, where it is safe. The
 * other one is in local storage, because the app can read it at once when it starts.
 * `fetchSessionBackup` replaces this copy if it is lost.
 */

declare module './bridge' {
  interface BridgeCalls {
    /** Stores the backup. An empty string removes it. */
    keepToken(backup: string): void
    /** Returns the backup, or an empty string if there is none. */
    keptToken(): string
  }
}

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    /** Empties the web view's storage, as iOS does when space is short, and restarts the app. */
    emptyStorage?(): void
  }
}
addPhoneCommands({
  emptyStorage() {
    storage.clear(runtimeStorage.isOwn)
    location.reload()
  },
})

const BACKUP_KEY = 'token'

export function saveSessionBackup(backup: string) {
  runtimeStorage.set(BACKUP_KEY, backup)
  if (isPackagedApp()) callPhone('keepToken', backup).catch(() => undefined)
}

export function removeSessionBackup() {
  runtimeStorage.remove(BACKUP_KEY)
  if (isPackagedApp()) callPhone('keepToken', '').catch(() => undefined)
}

/** Reads the copy in local storage. */
export const getSessionBackup = <T>() => runtimeStorage.get<T>(BACKUP_KEY)

/** Gets the phone's copy if local storage has lost its own. After that, `getSessionBackup` returns it. */
export async function fetchSessionBackup() {
  if (!isPackagedApp()) return
  const backup = await callPhone('keptToken').catch(() => '')
  if (backup && !getSessionBackup()) runtimeStorage.set(BACKUP_KEY, backup)
}
