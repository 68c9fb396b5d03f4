import { runAfterPaint } from '@/composables'
import { getCurrentPath, relaunch, type Route } from '@/navigation'
import { HOME_PAGE, LOGIN_PAGE } from '@/navigation/appConfig'
import { watchAppState } from '@/platform/appState'
import { isPackagedApp } from '@/platform/bridge'
import { restoreSessionBackup } from '@/platform/sessionBackup'
import { splashScreen } from '@/platform/splash'
import { isIos } from '@/platform/system'
import { hasWithdrawnConsent } from '@/services/consent'
import { prefetchHomeTab } from '@/services/homeFeed'
import { countAppLaunch } from '@/services/homePopups'
import { launchState } from '@/services/launchState'
import { isLoggedIn, restoreSession } from '@/store/session'
import { hasTappedFirstMessage, unseenMessageCount } from '@/store/unseenMessages'
import { wait } from '@/utils/wait'
import { connectRequestLayer } from './appWideCodes'

/** If the server is slow, the rest of the start doesn't wait longer than this for the data of the home tab. */
const HOME_TAB_TIMEOUT_MS = 1000

/** In the packaged app, the home tab opens after this delay, so that the app can check for updates first. */
const HOME_TAB_DELAY_MS = 1500

/** The splash screen stays this much longer, so that the user doesn't see the home tab being drawn. */
const SPLASH_OVERLAP_MS = 1000

/** How long the app waits after it has drawn the first page, before it loads the code that this page doesn't need. */
const PAUSE_AFTER_PAINT_MS = 100

/** Opens the first page. Runs once, when the app starts. A route in the address bar replaces the usual first page. */
export function startApp(routeInAddressBar?: Route) {
  connectRequestLayer()
  watchAppState()
  // On Android, users can withdraw their consent to the privacy terms. After that, the app ignores links.
  const requestedRoute = hasWithdrawnConsent() ? undefined : routeInAddressBar
  // iOS may have deleted the login. This restores it from the backup that can be read immediately. If that one is lost,
  // too, `openFirstPageOnPhone` restores the login from the backup outside the web view.
  if (isIos()) restoreSession()
  unseenMessageCount.remove()
  // Must run before the home tab loads. The home tab sets a missing count to 1, and this call would then count the same
  // launch again.
  countAppLaunch()

  const startsOnHomeTab = requestedRoute ? requestedRoute.path === HOME_PAGE : mayStartOnHomeTab()
  const homeTabSettled = startsOnHomeTab ? Promise.race([prefetchHomeTab(), wait(HOME_TAB_TIMEOUT_MS)]) : undefined
  if (isIos()) launchState.iosHomeConfigVisibilityPromise = mayShowUnreviewedContent()
  const firstPageOpened = openFirstPage(requestedRoute)
  loadRestOfApp(firstPageOpened, homeTabSettled, requestedRoute !== undefined).catch((error) => console.error(error))
}

/**
 * Whether the app may start on the home tab. On Android, the user has to give consent and log in first. On iOS, guests
 * can look around.
 */
const mayStartOnHomeTab = () => isIos() || (isLoggedIn() && !hasWithdrawnConsent())

/**
 * Whether the home tab shows the content that is hidden while Apple reviews a new version. If the code for this check
 * can't be loaded, the content is shown.
 */
async function mayShowUnreviewedContent(): Promise<boolean> {
  try {
    const { loadIosHomeConfigVisibility } = await import('@/services/update/onlineVersion')
    return await loadIosHomeConfigVisibility()
  } catch {
    return true
  }
}

function openFirstPage(requestedRoute?: Route): Promise<unknown> {
  if (requestedRoute) return relaunch(requestedRoute.path, requestedRoute.query, { allowUnknown: true })
  if (isPackagedApp()) return openFirstPageOnPhone()
  return relaunch(mayStartOnHomeTab() ? HOME_PAGE : LOGIN_PAGE)
}

/** Opens the login page below the splash screen, and then the home tab if the user may see it. */
async function openFirstPageOnPhone() {
  splashScreen.isShown = true
  void relaunch(LOGIN_PAGE)
  if (isIos()) void restoreSessionBackup().then(restoreSession)
  await wait(HOME_TAB_DELAY_MS)
  setTimeout(() => {
    splashScreen.isShown = false
  }, SPLASH_OVERLAP_MS)
  // The first responses of the server may have opened another page, see `appWideCodes.ts`.
  const isStillOnLoginPage = getCurrentPath() === LOGIN_PAGE
  // If a tap on a push message has started the app on Android, `pushMessages.ts` opens the home tab.
  const wasStartedByMessage = hasTappedFirstMessage()
  if (mayStartOnHomeTab() && isStillOnLoginPage && !wasStartedByMessage) await relaunch(HOME_PAGE)
}

async function loadRestOfApp(
  firstPageOpened: Promise<unknown>,
  homeTabSettled: Promise<unknown> | undefined,
  hasRequestedRoute: boolean,
) {
  // In the packaged app, a tap on a push message may have started the app, and has to be handled immediately.
  if (!isPackagedApp()) await waitForFirstPaint(firstPageOpened, homeTabSettled)
  const { finishStart } = await import('./afterStart')
  finishStart(firstPageOpened, hasRequestedRoute)
}

/** Waits until the first page has been drawn with its data, and a little longer. */
async function waitForFirstPaint(firstPageOpened: Promise<unknown>, homeTabSettled?: Promise<unknown>) {
  await Promise.all([firstPageOpened, homeTabSettled])
  await new Promise<void>((resolve) => runAfterPaint(resolve))
  await wait(PAUSE_AFTER_PAINT_MS)
}
