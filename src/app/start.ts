import { relaunch, type Route } from '@/navigation'
import { appConfig, tabItems } from '@/navigation/appConfig'
import { bridge } from '@/platform/bridge'
import { splashScreen } from '@/platform/splash'
import { storage } from '@/platform/storage'
import { isIos } from '@/platform/system'
import { frequency, launch } from '@/services/launch'
import { isLoggedIn, restoreSession } from '@/store/session'
import { wait } from '@/utils/wait'

const HOME = tabItems[0].pagePath

/** What happens once per launch. A page that the address bar asks for takes the place of the usual first one. */
export function start(asked?: Route) {
  if (isIos()) restoreSession()
  storage.remove('pushTips')
  // Before the home tab loads, or its pop-up would count this launch twice.
  frequency()
  const opened = asked ? relaunch(asked.path, asked.query, true) : bridge() ? openOnPhone() : openInBrowser()
  const rest = import('./afterStart')
  launch.iosHomeConfigVisibilityPromise = rest.then(({ iosHomeConfigVisible }) => iosHomeConfigVisible()).catch(() => true)
  rest.then(({ afterStart }) => afterStart(opened, !asked)).catch((error) => console.error(error))
}

/** Android asks for a login first; iOS lets guests look around. */
const startsAtHome = () => isIos() || isLoggedIn()

/** The splash picture gives the engine and the update check their time. */
async function openOnPhone() {
  splashScreen.shown = true
  void relaunch(appConfig.entryPage)
  await wait(1500)
  void wait(1000).then(() => { splashScreen.shown = false })
  // Exactly 0 says that the tap on a push message, which started the app, opens what it wants.
  const taken = !isIos() && storage.get('pushTips') === 0
  if (startsAtHome() && !taken) await relaunch(HOME)
}

/** A browser is ready at once: the picture comes only where the page itself takes long. */
async function openInBrowser() {
  const late = setTimeout(() => { splashScreen.shown = true }, 400)
  await relaunch(startsAtHome() ? HOME : appConfig.entryPage, undefined, true)
  clearTimeout(late)
  splashScreen.shown = false
}
