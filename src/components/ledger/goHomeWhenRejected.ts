import { watch } from 'vue'
import { isRejection } from '@/apis/http'
import { usePageTimeout, type PagedListState } from '@/composables'
import { switchTab } from '@/navigation'

/** Time for the user to read the server's message. */
const LEAVE_DELAY_MS = 1500

/**
 * Opens the home tab if the server refuses to send a list, because the user has no access to the page. After other
 * errors, such as a lost connection, the user can retry.
 */
export function goHomeWhenRejected({ error }: Pick<PagedListState<unknown>, 'error'>) {
  const runLater = usePageTimeout()
  watch(error, () => {
    if (!isRejection(error.value)) return
    runLater(LEAVE_DELAY_MS, () => {
      // The user may have retried successfully meanwhile.
      if (isRejection(error.value)) void switchTab('pages/index/Index')
    })
  })
}
