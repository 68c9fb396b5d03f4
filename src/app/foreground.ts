import { resumeDiagnostics } from '@/features/live/diagnostics'
import { inBackground, onAppState } from '@/platform/appState'
import { reportDailySignIn } from '@/services/dailySignIn'
import { openLaunchLink } from '@/services/launchLink'
import { wait } from '@/utils/wait'

/** What happens whenever the app comes to the front, and once at its start. */
export function watchForeground(opened: Promise<unknown>) {
  const came = () => {
    void resumeDiagnostics()
    // The first page would close what is opened before it.
    void Promise.all([opened, wait(500)]).then(openLaunchLink)
    void reportDailySignIn()
  }
  onAppState((shown) => {
    if (shown) came()
  })
  // Another app that opens a link brings this one to the front.
  addEventListener('phone:show', () => void inBackground(async () => {}))
  came()
}
