import { onBackPress } from '@/navigation'
import { dialog } from '@/platform/feedback'

interface Guard {
  /** Something is being sent: nobody leaves meanwhile. */
  busy(): boolean
  /** There is input that leaving would lose. */
  unsaved(): boolean
  /** Answers whether the student wants to leave all the same. */
  confirm(): Promise<boolean>
  leave(): unknown
}

/** Takes over the back key of a page with input. Answers the same way out for the page's own buttons. */
export function useLeaveGuard({ busy, unsaved, confirm, leave }: Guard): () => Promise<void> {
  let asking = false

  async function requestLeave() {
    if (busy() || asking) return
    asking = true
    const agreed = !unsaved() || (await confirm())
    asking = false
    if (agreed) leave()
  }

  onBackPress(() => {
    void requestLeave()
    return true
  })
  return requestLeave
}

/** The usual question: "退出", or stay. */
export const askToQuit = async (title: string, text: string) =>
  (await dialog({ title, text, confirmText: '退出', showCancel: true })).confirmed
