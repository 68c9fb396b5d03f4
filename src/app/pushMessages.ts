import { getCurrentRoute, push, relaunch } from '@/navigation'
import { HOME_PAGE } from '@/navigation/appConfig'
import { onPushMessage } from '@/platform/push'
import { isIos } from '@/platform/system'
import { hasWithdrawnConsent } from '@/services/consent'
import { isLoginPageOpen, LOGIN_PAGE, resumeLoginPrompts } from '@/store/loginPage'
import { isLoggedIn } from '@/store/session'
import { unseenMessageCount } from '@/store/unseenMessages'
import { wait } from '@/utils/wait'

const MESSAGE_PAGE = 'pages/cycle/messageCenter/MessageCenter'

/** Gives the app's first page time to open before the message page covers it. */
const FIRST_PAGE_DELAY_MS = 1500
/** Lets the user see the home tab before the message page covers it. */
const HOME_TAB_DELAY_MS = 1000

const getMessageCount = () => Number(unseenMessageCount.get()) || 0

/**
 * Counts push messages, and opens the message page when the user taps one. On iOS, the message page also opens after
 * the start if there are unseen messages, unless a route in the address bar has replaced the usual first page.
 */
export function handlePushMessages(firstPageOpened: Promise<unknown>, isUsualFirstPage: boolean) {
  onPushMessage({ onTap: (payload) => void handleTap(payload), onReceive: countMessage })
  if (isIos() && isUsualFirstPage) void openUnseenMessages(firstPageOpened)
}

async function openUnseenMessages(firstPageOpened: Promise<unknown>) {
  await firstPageOpened
  await wait(FIRST_PAGE_DELAY_MS)
  if (getMessageCount() > 0) openMessagePage()
}

function countMessage() {
  if (isLoggedIn()) unseenMessageCount.set(getMessageCount() + 1)
}

/** The payload is `offline` if the app was closed when the message arrived, and `online` if it was open. */
async function handleTap(payload: string) {
  recordTap()
  if (!isLoggedIn()) return
  await wait(FIRST_PAGE_DELAY_MS)
  if (hasWithdrawnConsent()) return
  const opensMessages = payload === 'offline' || payload === 'online'
  // If this tap has started the app on Android, the login page is still open, see `start.ts`. A user who is logged in
  // must not stay there.
  const opensHomeTab = payload === 'offline' || getCurrentRoute() === LOGIN_PAGE
  if (opensHomeTab) await relaunch(HOME_PAGE)
  if (opensHomeTab && opensMessages) await wait(HOME_TAB_DELAY_MS)
  if (opensMessages) openMessagePage()
}

/** Stores a count that tells the start of the app about the tap, in case the tap has started the app. */
function recordTap() {
  if (isIos()) {
    unseenMessageCount.set(1) // `openUnseenMessages` opens the message page unless the count is 0.
  } else {
    unseenMessageCount.set(getMessageCount()) // A stored 0 tells `start.ts` that there was a tap.
  }
}

function openMessagePage() {
  // The message page may be open already, possibly below the login page that it requires.
  if (getCurrentRoute() === MESSAGE_PAGE || isLoginPageOpen()) return
  resumeLoginPrompts() // The message page may open the login page, even if the user has declined a login before.
  void push(MESSAGE_PAGE)
}
