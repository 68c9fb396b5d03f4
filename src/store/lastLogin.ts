import { watch } from 'vue'
import { getOpenPages, type Page } from '@/navigation'
import { session } from './session'

/**
 * Several people may share a phone, for example a family. What was open when a login ended belongs to the user who was
 * logged in. What was opened later belongs to the user who logs in next.
 */
interface LoginEnd {
  /** The pages that were open at that time. */
  pages: readonly Page[]
  /** Milliseconds since 1970. */
  time: number
}
const captureLoginEnd = (): LoginEnd => ({ pages: [...getOpenPages()], time: Date.now() })

/** When the last login ended. */
export let lastLoginEnd = captureLoginEnd()

/**
 * While the app isn't in use, the login can end without the app learning of it. When the user opens the app again, this
 * holds the pages and the time of that moment. It is removed when the server has accepted the login.
 *
 * If the server rejects the login instead, the login counts as ended at that moment. Pages that were opened later then
 * belong to the next user.
 */
let unverifiedSince: LoginEnd | undefined = captureLoginEnd()

/** Called when a link from outside opens the app. At the start of the app the login is unverified anyway. */
export function markLoginUnverified() {
  unverifiedSince ??= captureLoginEnd()
}
/** Called when the server has accepted the login. */
export function markLoginVerified() {
  unverifiedSince = undefined
}

watch(
  () => session.token,
  (_, previousToken) => {
    if (previousToken) lastLoginEnd = unverifiedSince ?? captureLoginEnd()
  },
  { flush: 'sync' }, // at once, before the end of the login opens or closes any page
)

/**
 * The account that this user had before they changed to another account of their own. Drafts that they began under the
 * previous account are still theirs.
 */
export let previousAccountId: number | undefined
export function setPreviousAccountId(id?: number) {
  previousAccountId = id
}
