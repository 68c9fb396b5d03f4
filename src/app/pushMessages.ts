import { currentRoute, push, relaunch } from '@/navigation'
import { tabItems } from '@/navigation/appConfig'
import { onPushMessage } from '@/platform/push'
import { storage } from '@/platform/storage'
import { isIos } from '@/platform/system'
import { hasWithdrawnConsent } from '@/services/consent'
import { isLoggingIn, LOGIN_PAGE, resumeLoginPrompts } from '@/store/gate'
import { isLoggedIn } from '@/store/session'
import { wait } from '@/utils/wait'

const MESSAGE_PAGE = 'pages/cycle/messageCenter/MessageCenter'

/** The number of push messages that arrived since the start of the app. */
const getMessageCount = () => Number(storage.get('pushTips')) || 0

/** `firstPageOpened` is left out if the app was started with a route in the address bar. */
export function handlePushMessages(firstPageOpened?: Promise<unknown>) {
  onPushMessage({ click: (payload) => void handleClick(payload), receive: countMessage })
  if (isIos() && firstPageOpened) void openUnreadMessages(firstPageOpened)
}

async function openUnreadMessages(firstPageOpened: Promise<unknown>) {
  await firstPageOpened
  await wait(1500)
  if (getMessageCount()) openMessagePage()
}

function countMessage() {
  if (isLoggedIn()) storage.set('pushTips', getMessageCount() + 1)
}

/** The payload is `offline` if the app was closed when the message arrived, and `online` if it was open. Others open nothing. */
async function handleClick(payload: string) {
  storage.set('pushTips', isIos() ? 1 : getMessageCount())
  if (!isLoggedIn()) return
  await wait(1500)
  if (hasWithdrawnConsent()) return
  const opensMessages = payload === 'offline' || payload === 'online'
  // A click that starts the app keeps it on the login page, see `start.ts`. A user who is logged in must not stay there.
  if (payload === 'offline' || currentRoute() === LOGIN_PAGE) {
    await relaunch(tabItems[0].pagePath)
    if (opensMessages) await wait(1000)
  }
  if (opensMessages) openMessagePage()
}

function openMessagePage() {
  // A login page that is open now was opened by the message page, which is still below it.
  if (currentRoute() === MESSAGE_PAGE || isLoggingIn()) return
  resumeLoginPrompts()
  void push(MESSAGE_PAGE)
}
