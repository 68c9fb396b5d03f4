import { resumeDiagnostics } from '@/features/live/diagnostics'
import { onForegroundChange, withAppInBackground } from '@/platform/appState'
import { reportDailySignIn } from '@/services/dailySignIn'
import { openLaunchLink } from '@/services/launchLink'
import { wait } from '@/utils/wait'

/** A link that has brought the app to the foreground opens after this time. */
const LINK_DELAY_MS = 500

/** Runs the tasks that are due at the start of the app and whenever the user returns to it. */
export function runForegroundTasks(firstPageOpened: Promise<unknown>) {
  const runTasks = () => {
    void resumeDiagnostics() // sends diagnostics of live replays that are still waiting
    // Opening the first page closes all others, so the link has to wait for it.
    void Promise.all([firstPageOpened, wait(LINK_DELAY_MS)]).then(openLaunchLink)
    void reportDailySignIn()
  }
  onForegroundChange((isInForeground) => {
    if (isInForeground) runTasks()
  })
  // In a browser, `phone.launch` in the console sends this event. It simulates that another app opens this one by a
  // link: this app goes to the background, and returns immediately.
  addEventListener('phone:show', () => void withAppInBackground(async () => {}))
  runTasks()
}
