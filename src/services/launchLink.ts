import { parseRoute } from '@/navigation'
import { clearLaunchArguments, launchArguments } from '@/platform/runtime'
import { isLoggingIn, noteTouch } from '@/store/gate'
import { noteLink } from '@/store/lastMember'
import { wait } from '@/utils/wait'
import { awaitsConsent } from './consent'
import { openRoute } from './content'

let opening = false

/**
 * Opens the page of a link that brought the app to the front: its scheme, the word "appParam" and a path. A login that is
 * under way comes first, to its last step. Guests come in, too: a page that needs a login asks for it by itself.
 */
export async function openLaunchLink(): Promise<void> {
  if (opening || isLoggingIn() || awaitsConsent()) return
  opening = true
  const path = (await launchArguments().catch(() => ''))?.split('appParam')[1]
  if (path) await wait(100)
  // The app may have heard meanwhile that its login has ended.
  if (path && !isLoggingIn()) {
    const cleared = clearLaunchArguments()
    noteTouch()
    noteLink()
    void openRoute(parseRoute(path))
    await cleared
  }
  opening = false
}
