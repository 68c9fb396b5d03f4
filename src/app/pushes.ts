import { currentRoute, push, relaunch } from '@/navigation'
import { tabItems } from '@/navigation/appConfig'
import { onPush } from '@/platform/push'
import { storage } from '@/platform/storage'
import { isIos } from '@/platform/system'
import { awaitsConsent } from '@/services/consent'
import { isLoggingIn, LOGIN_PAGE, noteTouch } from '@/store/gate'
import { isLoggedIn } from '@/store/session'
import { wait } from '@/utils/wait'

const MESSAGES = 'pages/cycle/messageCenter/MessageCenter'
const waiting = () => Number(storage.get('pushTips')) || 0

/** `opened` settles when the start-up has opened its first page. */
export function followPushes(opened?: Promise<unknown>) {
  onPush({ click: (payload) => void clicked(payload), receive: received })
  if (isIos())
    void opened
      ?.then(() => wait(1500))
      .then(() => {
        if (waiting()) openMessages()
      })
}

function received() {
  if (isLoggedIn()) storage.set('pushTips', waiting() + 1)
}

/** "offline" comes from a message that found the app closed, "online" from one that found it open; others open nothing. */
async function clicked(payload: string) {
  storage.set('pushTips', isIos() ? 1 : waiting())
  if (!isLoggedIn()) return
  await wait(1500)
  if (awaitsConsent()) return
  const opens = payload === 'offline' || payload === 'online'
  // A member who is logged in isn't left at the login page, where the start-up stops for a click.
  if (payload === 'offline' || currentRoute() === LOGIN_PAGE) {
    await relaunch(tabItems[0].pagePath)
    if (opens) await wait(1000)
  }
  if (opens) openMessages()
}

/** Under a login that they have asked for themselves, the messages are open already. */
function openMessages() {
  if (currentRoute() === MESSAGES || isLoggingIn()) return
  noteTouch()
  void push(MESSAGES)
}
