import { getCurrentPath, push, relaunch } from '@/navigation'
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
 * the start if there are unseen messages. `isUsualFirstPage` is false if the app was opened with a link to another
 * page. Then that page stays open.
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

/**
 * The payload is `offline` if the app was closed when the message arrived, and `online` if it was open. After a tap on a
 * message with another payload, the message page doesn't open.
 */
async function handleTap(payload: string) {
  recordTap()
  if (!isLoggedIn()) return
  await wait(FIRST_PAGE_DELAY_MS) // With any payload, this tap may have started the app.
  if (hasWithdrawnConsent()) return

  const opensMessagePage = payload === 'offline' || payload === 'online'
  // If this tap has started the app on Android, the login page is still open, see `start.ts`. A user who is logged in
  // must not stay there.
  const mustLeaveLoginPage = getCurrentPath() === LOGIN_PAGE
  if (payload === 'offline' || mustLeaveLoginPage) {
    await relaunch(HOME_PAGE)
    if (opensMessagePage) await wait(HOME_TAB_DELAY_MS)
  }
  if (opensMessagePage) openMessagePage()
}

/**
 * The tap may have started the app. Then the code that opens the first page has to know about the tap, and reads that
 * from the count of unseen messages. The start removes the count of the previous run, so any count is a new one.
 */
function recordTap() {
  if (isIos()) {
    unseenMessageCount.set(1) // `openUnseenMessages` opens the message page unless the count is 0.
  } else {
    // Stores a 0 if there was no count. This 0 tells `start.ts` about the tap. Any other count stays as it is.
    unseenMessageCount.set(getMessageCount())
  }
}

function openMessagePage() {
  // The message page may be open already, possibly below the login page that it requires.
  if (getCurrentPath() === MESSAGE_PAGE || isLoginPageOpen()) return
  resumeLoginPrompts() // The message page may open the login page, even if the user has declined a login before.
  void push(MESSAGE_PAGE)
}
