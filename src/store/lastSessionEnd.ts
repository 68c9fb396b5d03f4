/**
 * Remembers which pages were open when the last login ended. Several people may share a phone, for example a family:
 * pages that were opened before that moment belong to the previous user, and later ones to the user who logs in next.
 * With this, `switchToUser` closes the previous user's pages and forgets their promoter.
 */

import { watch } from 'vue'
import { getOpenPages, type Page } from '@/navigation'
import { session } from './session'

interface SessionEnd {
  /** The pages that were open at that moment. */
  pages: readonly Page[]
  /** In ms since 1970. */
  endedAt: number
}
const createSessionEndNow = (): SessionEnd => ({ pages: [...getOpenPages()], endedAt: Date.now() })

/** The end of the last login. Until a login has ended, this is the start of the app. */
let lastSessionEnd = createSessionEndNow()
export const getLastSessionEnd = () => lastSessionEnd

/**
 * While the app isn't in use, the login can end without the app learning of it. So when the app starts, and when a link
 * from outside opens it, the login may already have ended.
 *
 * If the server then accepts the login, this is forgotten. If the server rejects the login, the login has ended at this
 * moment, and not when the rejection arrived. Pages that were opened in between belong to the next user.
 */
let possibleSessionEnd: SessionEnd | undefined = createSessionEndNow()

/** Called when a link from outside opens the app. */
export function markLoginUnverified() {
  possibleSessionEnd ??= createSessionEndNow() // keeps the earliest one
}

/** Called when the server has accepted the login. */
export function markLoginVerified() {
  possibleSessionEnd = undefined
}

watch(
  () => session.token,
  (_, previousToken) => {
    const hasSessionEnded = Boolean(previousToken)
    if (!hasSessionEnded) return
    lastSessionEnd = possibleSessionEnd ?? createSessionEndNow()
    possibleSessionEnd = undefined // it doesn't apply to the next login
  },
  { flush: 'sync' }, // before the code that ends the login opens or closes any page
)
