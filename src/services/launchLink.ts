import { parseRoute } from '@/navigation'
import { clearLaunchArguments, launchArguments } from '@/platform/runtime'
import { isLoggingIn } from '@/store/gate'
import { isLoggedIn } from '@/store/session'
import { wait } from '@/utils/wait'
import { awaitsConsent } from './consent'
import { openRoute } from './content'

let opening = false

/** Opens the page of a link that brought the app to the front: its scheme, the word "appParam" and a path. Without a login the link waits for one, and for its last step. */
export async function openLaunchLink(): Promise<void> {
  if (opening || !isLoggedIn() || isLoggingIn() || awaitsConsent()) return
  opening = true
  const path = (await launchArguments().catch(() => ''))?.split('appParam')[1]
  if (path) {
    await clearLaunchArguments()
    await wait(100)
    void openRoute(parseRoute(path))
  }
  opening = false
}
