import { parseRoute } from '@/navigation'
import { clearLaunchArguments, getLaunchArguments } from '@/platform/launchArguments'
import { isLoginPageOpen, resumeLoginPrompts } from '@/store/loginPage'
import { markLoginUnverified } from '@/store/lastSessionEnd'
import { wait } from '@/utils/wait'
import { hasWithdrawnConsent } from './consent'
import { openLinkedPage } from './shortVideos'

/**
 * A link that opens the app consists of the app's scheme, this marker and the path of a page: `…://appParam/pages/…`.
 */
const PATH_MARKER = 'appParam'

/** Pages that open by themselves when the app comes to the front go first, so that the linked page opens above them. */
const OPENING_DELAY_MS = 100

let isOpening = false

/**
 * Opens the linked page, if a link outside the app has brought the app to the front. While a login page is open, the
 * link waits: that page calls this function again when it closes.
 */
export async function openLaunchLink(): Promise<void> {
  if (isOpening || isLoginPageOpen() || hasWithdrawnConsent()) return
  isOpening = true
  try {
    await openPendingLink()
  } finally {
    isOpening = false
  }
}

async function openPendingLink() {
  const launchArguments = await getLaunchArguments().catch(() => '')
  const path = launchArguments?.split(PATH_MARKER)[1]
  if (!path) return
  await wait(OPENING_DELAY_MS)
  // The server may have ended the login in the meantime, which opens the login page.
  if (isLoginPageOpen()) return

  resumeLoginPrompts() // Usually a tap does this, but the user has tapped the link outside the app.
  markLoginUnverified() // The login may have ended since the app was last used.
  void openLinkedPage(parseRoute(path))
  await clearLaunchArguments() // Without this, the next call would open the same link again.
}
