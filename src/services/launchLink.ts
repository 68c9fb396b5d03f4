import { parseRoute } from '@/navigation'
import { clearLaunchArguments, getLaunchArguments } from '@/platform/launchArguments'
import { isLoginPageOpen, resumeLoginPrompts } from '@/store/loginPage'
import { markLoginUnverified } from '@/store/lastLogin'
import { wait } from '@/utils/wait'
import { hasWithdrawnConsent } from './consent'
import { openLinkedPage } from './shortVideos'

/** Precedes the page's path in a link that opens the app. Before it, the link has the app's scheme. */
const PATH_MARKER = 'appParam'

const OPENING_DELAY_MS = 100

let isOpening = false

/**
 * Opens the page of a link that brought the app to the front, if there is one. While the user is logging in, nothing
 * happens: the login pages call this function when they close.
 */
export async function openLaunchLink(): Promise<void> {
  if (isOpening || isLoginPageOpen() || hasWithdrawnConsent()) return
  isOpening = true
  try {
    await openRequestedPage()
  } finally {
    isOpening = false
  }
}

async function openRequestedPage() {
  const launchArguments = await getLaunchArguments().catch(() => '')
  const path = launchArguments?.split(PATH_MARKER)[1]
  if (!path) return
  await wait(OPENING_DELAY_MS)
  // The server may have ended the login in the meantime, which opens the login page.
  if (isLoginPageOpen()) return

  const whenCleared = clearLaunchArguments()
  resumeLoginPrompts() // the user has tapped the link outside the app, where taps aren't noticed
  markLoginUnverified() // the login may have ended since the app was last used
  void openLinkedPage(parseRoute(path))
  await whenCleared // otherwise the next call would open the same link again
}
