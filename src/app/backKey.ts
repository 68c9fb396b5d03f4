import { interceptBack, pressBack, topPage } from '@/navigation'
import { isPackagedApp, onNativeEvent } from '@/platform/bridge'
import { toast } from '@/platform/feedback'
import { quit } from '@/platform/quit'

const MAX_PAUSE_MS = 2000

/** The phone's back key goes back. On the first page and on exit pages, pressing it twice quits the app. */
export function handleBackKey() {
  if (!isPackagedApp()) return
  let lastPressAt = -Infinity
  onNativeEvent('back', () => {
    const isExitPage = topPage.value?.options.isExitPage
    const wasHandled = isExitPage ? interceptBack() : pressBack()
    if (wasHandled) return
    if (Date.now() - lastPressAt < MAX_PAUSE_MS) return quit()
    lastPressAt = Date.now()
    toast('再按一次退出应用', MAX_PAUSE_MS)
  })
}
