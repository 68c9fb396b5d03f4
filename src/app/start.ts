import { afterPaint } from '@/habits'
import { currentRoute, relaunch, type Route } from '@/navigation'
import { appConfig, tabItems } from '@/navigation/appConfig'
import { bridge } from '@/platform/bridge'
import { fetchKeptToken } from '@/platform/runtime'
import { splashScreen } from '@/platform/splash'
import { storage } from '@/platform/storage'
import { isIos } from '@/platform/system'
import { awaitsConsent } from '@/services/consent'
import { askHomeAhead } from '@/services/homeFeed'
import { frequency, launch } from '@/services/launch'
import { isLoggedIn, restoreSession } from '@/store/session'
import { wait } from '@/utils/wait'

const HOME = tabItems[0].pagePath

/** What happens once per launch. A page that the address bar asks for takes the place of the usual first one. */
export function start(inAddress?: Route) {
  const asked = awaitsConsent() ? undefined : inAddress
  if (isIos()) restoreSession()
  storage.remove('pushTips')
  // Before the home tab loads, or its pop-up would count this launch twice.
  frequency()
  const atHome = asked ? asked.path === HOME : startsAtHome()
  const answered = atHome && Promise.race([askHomeAhead(), wait(1000)])
  if (isIos())
    launch.iosHomeConfigVisibilityPromise = import('@/services/update/onlineVersion')
      .then(({ iosHomeConfigVisible }) => iosHomeConfigVisible())
      .catch(() => true)
  const opened = asked
    ? relaunch(asked.path, asked.query, true)
    : bridge()
      ? openOnPhone()
      : relaunch(startsAtHome() ? HOME : appConfig.entryPage, undefined, true)
  // A tap on a push message may have started the packaged app; in a browser the first page is drawn before anything else happens.
  void (bridge() ? Promise.resolve() : firstScreen(opened, answered))
    .then(() => import('./afterStart'))
    .then(({ afterStart }) => afterStart(opened, !asked))
    .catch((error) => console.error(error))
}

/** The first page stands, and has drawn what was asked ahead for it. */
async function firstScreen(...awaited: unknown[]) {
  await Promise.all(awaited)
  await new Promise<void>(afterPaint)
  await wait(100)
}

/** Android asks for consent and a login first; iOS lets guests look around. */
const startsAtHome = () => isIos() || (isLoggedIn() && !awaitsConsent())

/** The splash picture gives the engine and the update check their time. */
async function openOnPhone() {
  splashScreen.shown = true
  void relaunch(appConfig.entryPage)
  if (isIos()) void fetchKeptToken().then(restoreSession)
  await wait(1500)
  void wait(1000).then(() => {
    splashScreen.shown = false
  })
  // Exactly 0 says that the tap on a push message, which started the app, opens what it wants.
  const taken = !isIos() && storage.get('pushTips') === 0
  // The server's first answers may have led to the cooling-off page or the maintenance page.
  const ledAway = currentRoute() !== appConfig.entryPage
  if (startsAtHome() && !taken && !ledAway) await relaunch(HOME)
}
