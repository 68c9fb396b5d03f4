import { MESSAGE_READING_MS } from '@/platform/feedback'
import { watch } from 'vue'
import { isRejection, RESPONSE_CODE } from '@/apis/http'
import { usePageTimeout, useRequest } from '@/composables'
import { back, onReturn, topPage, usePage } from '@/navigation'
import { showMandatoryPhonePrompt, phonePrompt } from '@/store/gate'
import { lacksPhone } from '@/store/session'

interface Options {
  /** Runs when the server asks for a phone number. By default, this opens the phone prompt without its close button. */
  askForPhone?(): unknown
  /**
   * Closes the page if the server rejects the request for any other reason, unless the page already shows older data.
   */
  leavePageWhenRejected?: boolean
}

/**
 * Like `useRequest`, for data that the server only gives to users with a phone number. If the user has none, the page
 * asks for the number. It loads the data again as soon as the user may have entered one.
 */
export function useRequestWithPhone<T>(
  load: () => Promise<T>,
  { askForPhone = showMandatoryPhonePrompt, leavePageWhenRejected = false }: Options = {},
) {
  const page = usePage()
  const runLater = usePageTimeout()
  const request = useRequest(load)
  let hasAskedForPhone = false
  /**
   * False while the page retries because the user may have entered the phone number for which it has asked. If they
   * haven't, it doesn't ask again. Otherwise they could never leave the page.
   */
  let mayAskAgain = true

  // Runs after every request, including reloads and network errors.
  watch(request.isFetching, (isFetching) => {
    if (!isFetching) handleResult()
  })

  function handleResult() {
    const isCovered = topPage.value !== page
    const canAskForPhone = mayAskAgain && !isCovered
    mayAskAgain = true
    const error = request.error.value
    if (error?.code === RESPONSE_CODE.NO_PHONE) {
      if (canAskForPhone) {
        hasAskedForPhone = true
        askForPhone()
      }
      return
    }
    const showsOlderData = request.data.value !== undefined
    if (isRejection(error) && leavePageWhenRejected && !showsOlderData) runLater(MESSAGE_READING_MS, () => back())
  }

  function retryIfPhoneWasMissing() {
    if (request.error.value?.code !== RESPONSE_CODE.NO_PHONE) return
    mayAskAgain = !hasAskedForPhone
    void request.reload()
  }
  // The user may have entered the number on another page, or in the prompt on this page.
  onReturn(retryIfPhoneWasMissing)
  watch(
    () => !phonePrompt.isShown && !lacksPhone(),
    (hasEnteredPhone) => {
      if (hasEnteredPhone) retryIfPhoneWasMissing()
    },
  )

  return request
}
