import { watch } from 'vue'
import { isRejection } from '@/apis/http'
import { usePageTimeout, type PagedListState } from '@/composables'
import { switchTab } from '@/navigation'
import { MESSAGE_READING_MS } from '@/platform/feedback'

/**
 * Opens the home tab if the server refuses to send a list, because the user has no access to the page. After other
 * errors, such as a lost connection, the user can retry.
 */
export function goHomeWhenRejected({ error }: Pick<PagedListState<unknown>, 'error'>) {
  const runLater = usePageTimeout()
  watch(error, () => {
    if (!isRejection(error.value)) return
    runLater(MESSAGE_READING_MS, () => {
      // The user may have retried successfully meanwhile.
      if (isRejection(error.value)) void switchTab('pages/index/Index')
    })
  })
}
