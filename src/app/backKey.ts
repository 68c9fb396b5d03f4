import { holdsBack, pressBack, topPage } from '@/navigation'
import { bridge } from '@/platform/bridge'
import { toast } from '@/platform/feedback'
import { quit } from '@/platform/runtime'

const AGAIN_MS = 2000

/** The phone's back key. On the first page and on exit pages it leaves the app, when it is pressed twice. */
export function followBackKey() {
  let last = -Infinity
  bridge()?.on('back', () => {
    if (topPage.value?.options.isQuit ? holdsBack() : pressBack()) return
    if (Date.now() - last < AGAIN_MS) return quit()
    last = Date.now()
    toast('再按一次退出应用', AGAIN_MS)
  })
}
