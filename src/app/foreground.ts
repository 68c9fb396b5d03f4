import { resumeDiagnostics } from '@/features/live/diagnostics'
import { currentRoute, openPath, relaunch } from '@/navigation'
import { tabItems } from '@/navigation/appConfig'
import { inBackground, onAppState } from '@/platform/appState'
import { clearLaunchArguments, launchArguments } from '@/platform/runtime'
import { isIos } from '@/platform/system'
import { awaitsConsent } from '@/services/consent'
import { isLoggedIn } from '@/store/session'
import { wait } from '@/utils/wait'
import { reportDailySignIn } from './dailySignIn'

/** What happens whenever the app comes to the front, and once at its start. */
export function watchForeground(opened: Promise<unknown>, routed: boolean) {
  const came = () => {
    void resumeDiagnostics()
    void openDeepLink(opened)
    void reportDailySignIn()
  }
  onAppState((shown) => {
    if (!shown) return
    sendGuestHome()
    came()
  })
  // Another app that opens a link brings this one to the front.
  addEventListener('phone:show', () => void inBackground(async () => {}))
  if (routed) sendGuestHome()
  came()
}

/** An iOS guest who left the app while binding a phone starts again at home. */
function sendGuestHome() {
  if (isIos() && !isLoggedIn() && currentRoute().includes('login')) void relaunch(tabItems[0].pagePath)
}

/** The link is the app's scheme, the word "appParam" and a page's path. Without a login it waits for a later show. */
async function openDeepLink(opened: Promise<unknown>) {
  await wait(500)
  // The first page would close what is opened before it.
  await opened
  const path = (await launchArguments())?.split('appParam')[1]
  if (!path || !isLoggedIn() || awaitsConsent()) return
  await clearLaunchArguments()
  await wait(100)
  void openPath(path)
}
