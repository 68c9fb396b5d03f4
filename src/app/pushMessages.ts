import { getCurrentPath, push, relaunch } from '@/navigation'
import { HOME_PAGE, LOGIN_PAGE } from '@/navigation/appConfig'
import { setPushHandlers } from '@/platform/push'
import { isIos } from '@/platform/system'
import { hasWithdrawnConsent } from '@/services/consent'
import { isLoginPageOpen, resumeLoginPrompts } from '@/store/loginPage'
import { isLoggedIn } from '@/store/session'
import { getUnseenMessageCount, recordMessageTap, unseenMessageCount } from '@/store/unseenMessages'
import { wait } from '@/utils/wait'

const MESSAGE_PAGE = 'pages/cycle/messageCenter/MessageCenter'

/** Gives the app's first page time to open before the message page covers it. */
const FIRST_PAGE_DELAY_MS = 1500

/** Lets the user see the home tab before the message page covers it. */
const HOME_TAB_DELAY_MS = 1000

/**
 * Counts push messages, and opens the message page when the user taps one. On iOS, the message page also opens after
 * the start if there are unseen messages, unless the app was started with a route to another page (`hasRequestedRoute`).
 */
export function listenForPushMessages(firstPageOpened: Promise<unknown>, hasRequestedRoute: boolean) {
  setPushHandlers({ onTap: (payload) => void handleTap(payload), onReceive: countMessage })
  if (isIos() && !hasRequestedRoute) void openUnseenMessages(firstPageOpened)
}

async function openUnseenMessages(firstPageOpened: Promise<unknown>) {
  await firstPageOpened
  await wait(FIRST_PAGE_DELAY_MS)
  if (getUnseenMessageCount() > 0) openMessagePage()
}

function countMessage() {
  if (isLoggedIn()) unseenMessageCount.set(getUnseenMessageCount() + 1)
}

/**
 * Opens the message page after a tap on a push message, depending on the message's payload:
 * - `offline`: the app was closed when the message arrived. The message page opens above the home tab.
 * - `online`: the app was open. The message page opens above the current page.
 * - Any other payload: the message page doesn't open.
 */
async function handleTap(payload: string) {
  recordMessageTap()
  if (!isLoggedIn()) return
  await wait(FIRST_PAGE_DELAY_MS) // The tap may have started the app.
  if (hasWithdrawnConsent()) return // Then the app stays on the login page.

  const shouldOpenMessagePage = payload === 'offline' || payload === 'online'
  // If this tap has started the app on Android, `start.ts` has left the login page open. A user who is logged in must not
  // stay there.
  const mustLeaveLoginPage = getCurrentPath() === LOGIN_PAGE
  if (payload === 'offline' || mustLeaveLoginPage) {
    await relaunch(HOME_PAGE)
    if (shouldOpenMessagePage) await wait(HOME_TAB_DELAY_MS)
  }
  if (shouldOpenMessagePage) openMessagePage()
}

function openMessagePage() {
  // The message page may be open already, possibly below the login page that it requires.
  if (getCurrentPath() === MESSAGE_PAGE || isLoginPageOpen()) return
  resumeLoginPrompts() // The message page may open the login page, even if the user has declined a login before.
  void push(MESSAGE_PAGE)
}
