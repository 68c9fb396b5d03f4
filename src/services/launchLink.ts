import { parseRoute } from '@/navigation'
import { clearLaunchArguments, getLaunchArguments } from '@/platform/launchArguments'
import { isLoggingIn, resumeLoginPrompts } from '@/store/gate'
import { markLoginUnverified } from '@/store/lastLogin'
import { wait } from '@/utils/wait'
import { hasWithdrawnConsent } from './consent'
import { openLinkedPage } from './shortVideos'

const OPENING_DELAY_MS = 100

let isOpening = false

/**
 * Opens the page of a link that brought the app to the front. Such a link consists of the app's scheme,
 * the word "appParam" and the page's path. While the user is logging in nothing happens: the login pages
 * call this function when they close.
 */
export async function openLaunchLink(): Promise<void> {
  if (isOpening || isLoggingIn() || hasWithdrawnConsent()) return
  isOpening = true
  const launchArguments = await getLaunchArguments().catch(() => '')
  const path = launchArguments?.split('appParam')[1]
  if (path) await wait(OPENING_DELAY_MS)
  // The server may have ended the login in the meantime, which opens the login page.
  if (path && !isLoggingIn()) {
    const whenCleared = clearLaunchArguments()
    resumeLoginPrompts() // the user has tapped the link outside the app, where taps aren't noticed
    markLoginUnverified() // the login may have ended since the app was last used
    void openLinkedPage(parseRoute(path))
    await whenCleared // otherwise the next call would open the same link again
  }
  isOpening = false
}
