import { interceptBack, pressBack, topPage } from '@/navigation'
import { isPackagedApp, onNativeEvent } from '@/platform/bridge'
import { toast } from '@/platform/feedback'
import { quit } from '@/platform/quit'

/** The user has this much time for the second press that quits the app. */
const MAX_PRESS_INTERVAL_MS = 2000

/** Makes the phone's back key go back. On the first page and on exit pages, pressing it twice quits the app. */
export function listenForBackKey() {
  if (!isPackagedApp()) return
  let lastPressAt = -Infinity
  onNativeEvent('back', () => {
    const isExitPage = topPage.value?.options.isExitPage
    // On an exit page, the key may close a dialog, but not the page.
    const wasHandled = isExitPage ? interceptBack() : pressBack()
    if (wasHandled) return
    if (Date.now() - lastPressAt < MAX_PRESS_INTERVAL_MS) return quit()
    lastPressAt = Date.now()
    toast('再按一次退出应用', MAX_PRESS_INTERVAL_MS)
  })
}
