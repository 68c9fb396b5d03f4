import { watch } from 'vue'
import { isRejection, RESPONSE_CODE } from '@/apis/http'
import { usePageTimeout, useRequest } from '@/composables'
import { back, onReturn, topPage, usePage } from '@/navigation'
import { MESSAGE_READING_MS } from '@/platform/feedback'
import { phonePrompt, showMandatoryPhonePrompt } from '@/store/gate'
import { lacksPhoneNumber } from '@/store/session'

interface Options {
  /** Runs when the server asks for a phone number. By default, this opens the phone prompt without its close button. */
  askForPhone?(): unknown
  /**
   * If true, the page closes when the server rejects the request for any other reason, unless the page already shows
   * older data.
   */
  leavePageWhenRejected?: boolean
}

/**
 * Loads data that the server only gives to users with a phone number, like `useRequest`. If the user has none, the page
 * asks for the number, and loads the data again as soon as the user may have entered one.
 */
export function useRequestWithPhone<T>(
  load: () => Promise<T>,
  { askForPhone = showMandatoryPhonePrompt, leavePageWhenRejected = false }: Options = {},
) {
  const page = usePage()
  const runLater = usePageTimeout()
  const request = useRequest(load)
  const isPhoneMissing = () => request.error.value?.code === RESPONSE_CODE.NO_PHONE
  let hasAskedForPhone = false
  /** Whether the page is loading the data again by itself, and not because the user has tapped the button to retry. */
  let isAutomaticRetry = false

  // Runs after every request, including reloads and network errors.
  watch(request.isFetching, (isFetching) => {
    if (isFetching) return
    if (isPhoneMissing()) askForMissingPhone()
    else if (leavePageWhenRejected) leavePageIfRejected()
    isAutomaticRetry = false
  })

  function askForMissingPhone() {
    // The user has returned without a number. If the page asked again, they could never leave it.
    const hasUserDeclined = isAutomaticRetry && hasAskedForPhone
    // If another page covers this one, `retryIfPhoneWasMissing` runs when the user returns.
    const isCovered = topPage.value !== page
    if (hasUserDeclined || isCovered) return
    hasAskedForPhone = true
    askForPhone()
  }

  function leavePageIfRejected() {
    const showsOlderData = request.data.value !== undefined
    if (!isRejection(request.error.value) || showsOlderData) return
    runLater(MESSAGE_READING_MS, () => back()) // The user first reads the server's message.
  }

  function retryIfPhoneWasMissing() {
    if (!isPhoneMissing()) return
    isAutomaticRetry = true
    void request.reload()
  }
  // The user may have entered the number on another page.
  onReturn(retryIfPhoneWasMissing)
  // The button in the prompt closes it and asks the server for the number. If the account has one, no other page opens.
  watch(
    () => !phonePrompt.isShown && !lacksPhoneNumber(),
    (canRetry) => {
      if (canRetry) retryIfPhoneWasMissing()
    },
  )

  return request
}
