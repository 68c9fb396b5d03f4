import { runAfterPaint } from '@/composables'
import { getCurrentRoute, relaunch, type Route } from '@/navigation'
import { appConfig, tabItems } from '@/navigation/appConfig'
import { isPackagedApp } from '@/platform/bridge'
import { restoreSessionBackup } from '@/platform/sessionBackup'
import { splashScreen } from '@/platform/splash'

import { isIos } from '@/platform/system'
import { hasWithdrawnConsent } from '@/services/consent'
import { prefetchHomeTab } from '@/services/homeFeed'
import { frequency as countAppLaunch } from '@/services/homePopups'
import { launchState } from '@/services/launchState'
import { isLoggedIn, restoreSession } from '@/store/session'
import { unseenMessageCount } from '@/store/unseenMessages'
import { wait } from '@/utils/wait'

const HOME_PAGE = tabItems[0].pagePath

/** If the server is slow, the rest of the start doesn't wait longer than this for the data of the home tab. */
const HOME_TAB_TIMEOUT_MS = 1000
/** Gives the phone time to start, and the app time to check for updates, before the home tab opens. */
const SPLASH_MS = 1500
/** The splash screen stays this much longer, so that nobody sees the home tab being drawn. */
const SPLASH_OVERLAP_MS = 1000

/** How long the app waits after it has drawn the first page, before it loads the code that this page doesn't need. */
const PAUSE_AFTER_PAINT_MS = 100

/** Opens the first page. Runs once, when the app starts. A route in the address bar replaces the usual first page. */
export function startApp(routeInAddressBar?: Route) {
  const requestedRoute = hasWithdrawnConsent() ? undefined : routeInAddressBar
  if (isIos()) restoreSession()
  unseenMessageCount.remove()
  // Must run before the home tab loads: that sets a missing count to 1, so this launch would count twice.
  countAppLaunch()

  const startsOnHomeTab = requestedRoute ? requestedRoute.path === HOME_PAGE : mayStartOnHomeTab()
  const homeTabSettled = startsOnHomeTab ? Promise.race([prefetchHomeTab(), wait(HOME_TAB_TIMEOUT_MS)]) : undefined
  if (isIos()) {
    launchState.iosHomeConfigVisibilityPromise = import('@/services/update/onlineVersion')
      .then(({ loadIosHomeConfigVisibility }) => loadIosHomeConfigVisibility())
      .catch(() => true)
  }
  const firstPageOpened = openFirstPage(requestedRoute)
  // On a phone, a tap on a push message may have started the app, and has to be handled at once.
  const readyToFinish = isPackagedApp() ? Promise.resolve() : waitForFirstPaint(firstPageOpened, homeTabSettled)
  void readyToFinish
    .then(() => import('./afterStart'))
    .then(({ finishStart }) => finishStart(firstPageOpened, !requestedRoute))
    .catch((error) => console.error(error))
}

/** On Android, the user has to give consent and log in first. On iOS, guests can look around. */
const mayStartOnHomeTab = () => isIos() || (isLoggedIn() && !hasWithdrawnConsent())

function openFirstPage(requestedRoute?: Route): Promise<unknown> {
  if (requestedRoute) return relaunch(requestedRoute.path, requestedRoute.query, { allowUnknown: true })
  if (isPackagedApp()) return openFirstPageOnPhone()
  return relaunch(mayStartOnHomeTab() ? HOME_PAGE : appConfig.entryPage)
}

/** Opens the entry page below the splash screen, and then the home tab if the user may see it. */
async function openFirstPageOnPhone() {
  splashScreen.isShown = true
  void relaunch(appConfig.entryPage)
  if (isIos()) void restoreSessionBackup().then(restoreSession)
  await wait(SPLASH_MS)
  void wait(SPLASH_OVERLAP_MS).then(() => {
    splashScreen.isShown = false
  })
  // The first responses of the server may have opened another page, see `appWideCodes.ts`.
  const isStillOnEntryPage = getCurrentRoute() === appConfig.entryPage
  if (mayStartOnHomeTab() && !wasStartedByPushMessage() && isStillOnEntryPage) await relaunch(HOME_PAGE)
}

/**
 * A tap on a push message opens a page of its own, see `pushMessages.ts`. On Android, that file stores the
 * count of messages at each tap. If the tap has started the app, no message was counted before, and the stored
 * count is 0. Without a tap there is none.
 */
const wasStartedByPushMessage = () => !isIos() && unseenMessageCount.get() === 0

/** Resolves shortly after the first page has been drawn with its data. */
async function waitForFirstPaint(firstPageOpened: Promise<unknown>, homeTabSettled?: Promise<unknown>) {
  await Promise.all([firstPageOpened, homeTabSettled])
  await new Promise<void>(runAfterPaint)
  await wait(PAUSE_AFTER_PAINT_MS)
}
