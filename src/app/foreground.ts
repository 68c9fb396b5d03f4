import { resumeDiagnostics } from '@/features/live/diagnostics'
import { onForegroundChange, withAppInBackground } from '@/platform/appState'
import { reportDailySignIn } from '@/services/dailySignIn'
import { openLaunchLink } from '@/services/launchLink'
import { wait } from '@/utils/wait'

const LINK_DELAY_MS = 500

/** Runs the tasks that are due now and whenever the user returns to the app. */
export function runForegroundTasks(firstPageOpened: Promise<unknown>) {
  const runTasks = () => {
    void resumeDiagnostics()
    // Opening the first page closes all others, so the link has to wait for it.
    void Promise.all([firstPageOpened, wait(LINK_DELAY_MS)]).then(openLaunchLink)
    void reportDailySignIn()
  }
  onForegroundChange((isInForeground) => {
    if (isInForeground) runTasks()
  })
  // `phone.launch` in the browser's console sends this event, to simulate another app that opens this one by a link.
  // Leaving the app and returning at once makes all listeners run.
  addEventListener('phone:show', () => void withAppInBackground(async () => {}))
  runTasks()
}
