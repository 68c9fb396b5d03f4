import { afterPaint } from '@/composables'
import { currentRoute, relaunch, type Route } from '@/navigation'
import { appConfig, tabItems } from '@/navigation/appConfig'
import { isPackagedApp } from '@/platform/bridge'
import { fetchSessionBackup } from '@/platform/sessionBackup'
import { splashScreen } from '@/platform/splash'
import { storage } from '@/platform/storage'
import { isIos } from '@/platform/system'
import { hasWithdrawnConsent } from '@/services/consent'
import { prefetchHomeTab } from '@/services/homeFeed'
import { frequency, launchState } from '@/services/launch'
import { isLoggedIn, restoreSession } from '@/store/session'
import { wait } from '@/utils/wait'

const HOME_PAGE = tabItems[0].pagePath

/** Runs once, at the start of the app. A route in the address bar replaces the usual first page. */
export function start(routeInAddressBar?: Route) {
  const requestedRoute = hasWithdrawnConsent() ? undefined : routeInAddressBar
  if (isIos()) restoreSession()
  storage.remove('pushTips')
  // Counts this start of the app. The home tab would count it a second time if it loaded first.
  frequency()
  const startsOnHomeTab = requestedRoute ? requestedRoute.path === HOME_PAGE : mayStartOnHomeTab()
  const homeTabPrefetched = startsOnHomeTab && Promise.race([prefetchHomeTab(), wait(1000)])
  if (isIos()) {
    launchState.iosHomeConfigVisibilityPromise = import('@/services/update/onlineVersion')
      .then(({ isIosHomeConfigVisible }) => isIosHomeConfigVisible())
      .catch(() => true)
  }
  const firstPageOpened = openFirstPage(requestedRoute)
  // On a phone, a tap on a push message may have started the app, and has to be handled at once.
  const readyToFinish = isPackagedApp() ? Promise.resolve() : afterFirstPaint(firstPageOpened, homeTabPrefetched)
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

/** Shows the splash screen first, which gives the phone time to start and the app time to check for updates. */
async function openFirstPageOnPhone() {
  splashScreen.isShown = true
  void relaunch(appConfig.entryPage)
  if (isIos()) void fetchSessionBackup().then(restoreSession)
  await wait(1500)
  void wait(1000).then(() => {
    splashScreen.isShown = false
  })
  // Only a tap on a push message sets this to 0. It opens its own page, see `pushMessages.ts`.
  const wasStartedByPush = !isIos() && storage.get('pushTips') === 0
  // The first responses of the server may have opened another page, see `appWideCodes.ts`.
  const isStillOnEntryPage = currentRoute() === appConfig.entryPage
  if (mayStartOnHomeTab() && !wasStartedByPush && isStillOnEntryPage) await relaunch(HOME_PAGE)
}

/** Resolves shortly after the first page has been drawn with its data. */
async function afterFirstPaint(...dependencies: unknown[]) {
  await Promise.all(dependencies)
  await new Promise<void>(afterPaint)
  await wait(100)
}
