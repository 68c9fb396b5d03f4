/**
 * Remembers what was open when the last login ended. Several people may share a phone, for example a family: pages that
 * were already open then belong to the user who was logged in, and later ones to the user who logs in next.
 * `switchToUser` closes the pages of somebody else.
 */

import { watch } from 'vue'
import { getOpenPages, type Page } from '@/navigation'
import { session } from './session'

interface PagesSnapshot {
  /** The pages that were open at that time. */
  pages: readonly Page[]
  /** Milliseconds since 1970. */
  time: number
}
const takeSnapshot = (): PagesSnapshot => ({ pages: [...getOpenPages()], time: Date.now() })

/** Taken when the last login ended or, before any login has ended, at the start of the app. */
let lastLoginEnd = takeSnapshot()
export const getLastLoginEnd = () => lastLoginEnd

/**
 * While the app isn't in use, the login can end without the app learning of it. So a snapshot is taken when the app
 * starts, and when a link from outside opens it. It is removed as soon as the server has accepted the login.
 *
 * If the server rejects the login instead, the login counts as ended at that moment. Pages that were opened later then
 * belong to the next user.
 */
let unverifiedSince: PagesSnapshot | undefined = takeSnapshot()

/** Called when a link from outside opens the app. */
export function markLoginUnverified() {
  unverifiedSince ??= takeSnapshot() // keeps the earliest snapshot
}
/** Called when the server has accepted the login. */
export function markLoginVerified() {
  unverifiedSince = undefined
}

watch(
  () => session.token,
  (_, previousToken) => {
    if (!previousToken) return
    lastLoginEnd = unverifiedSince ?? takeSnapshot()
    unverifiedSince = undefined // it doesn't apply to the next login
  },
  { flush: 'sync' }, // at once, before the end of the login opens or closes any page
)
