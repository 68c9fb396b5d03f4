import { getCurrentRoute, push, relaunch } from '@/navigation'
import { tabItems } from '@/navigation/appConfig'
import { onPushMessage } from '@/platform/push'

import { isIos } from '@/platform/system'
import { hasWithdrawnConsent } from '@/services/consent'
import { isLoginPageOpen, LOGIN_PAGE, resumeLoginPrompts } from '@/store/loginPage'
import { isLoggedIn } from '@/store/session'
import { unseenMessageCount } from '@/store/unseenMessages'
import { wait } from '@/utils/wait'

const MESSAGE_PAGE = 'pages/cycle/messageCenter/MessageCenter'

/** The messages open this long after the tap or the start, so that the app's first page is there before. */
const FIRST_PAGE_MS = 1500
/** The home tab is on screen for this long before the messages cover it. */
const HOME_TAB_MS = 1000

const getMessageCount = () => Number(unseenMessageCount.get()) || 0

/**
 * Counts push messages, and opens the page of messages when the user taps one. Without `firstPageOpened`, the app was
 * started with a route in the address bar, whose page stays open.
 */
export function handlePushMessages(firstPageOpened?: Promise<unknown>) {
  onPushMessage({ onTap: (payload) => void handleClick(payload), onReceive: countMessage })
  if (isIos() && firstPageOpened) void openUnreadMessages(firstPageOpened)
}

async function openUnreadMessages(firstPageOpened: Promise<unknown>) {
  await firstPageOpened
  await wait(FIRST_PAGE_MS)
  if (getMessageCount()) openMessagePage()
}

function countMessage() {
  if (isLoggedIn()) unseenMessageCount.set(getMessageCount() + 1)
}

/**
 * The payload is `offline` if the app was closed when the message arrived, and `online` if it
 * was open. Other payloads open nothing.
 */
async function handleClick(payload: string) {
  // On iOS, this makes `openUnreadMessages` open the messages. On Android, a stored
  // count tells `start.ts` about the tap.
  unseenMessageCount.set(isIos() ? 1 : getMessageCount())
  if (!isLoggedIn()) return
  await wait(FIRST_PAGE_MS)
  if (hasWithdrawnConsent()) return
  const opensMessages = payload === 'offline' || payload === 'online'
  // A click that starts the app keeps it on the login page, see `start.ts`. A user
  // who is logged in must not stay there.
  if (payload === 'offline' || getCurrentRoute() === LOGIN_PAGE) {
    await relaunch(tabItems[0].pagePath)
    if (opensMessages) await wait(HOME_TAB_MS)
  }
  if (opensMessages) openMessagePage()
}

function openMessagePage() {
  // A login page that is open now was opened by the message page, which is still below it.
  if (getCurrentRoute() === MESSAGE_PAGE || isLoginPageOpen()) return
  resumeLoginPrompts()
  void push(MESSAGE_PAGE)
}
