import { watch } from 'vue'
import { isRejection, RESPONSE_CODE } from '@/apis/http'
import { usePageTimeout, useRequest } from '@/composables'
import { back, onReturn, topPage, usePage } from '@/navigation'
import { showMandatoryPhonePrompt, phonePrompt } from '@/store/gate'
import { lacksPhone } from '@/store/session'

const TOAST_MS = 1500

interface Options {
  /** Runs when the server asks for a phone number. Default: the phone prompt, without its close button. */
  askForPhone?(): unknown
  /** Closes the page if the server rejects the first request for any other reason. */
  leavePageWhenRejected?: boolean
}

/**
 * Like `useRequest`, for data that the server only gives to users with a phone number. Asks the user for the number, and
 * loads again once the user may have entered it.
 */
export function useRequestWithPhone<T>(
  load: () => Promise<T>,
  { askForPhone = showMandatoryPhonePrompt, leavePageWhenRejected }: Options = {},
) {
  const page = usePage()
  const runLater = usePageTimeout()
  const request = useRequest(load)
  let isFirstRequest = true
  /** A user who has returned without a phone number isn't asked again. Otherwise they could never leave this page. */
  let isRetry = false

  watch(request.error, (error) => {
    const needsPhone = error?.code === RESPONSE_CODE.NO_PHONE
    if (needsPhone) {
      if (!isRetry && topPage.value === page) askForPhone()
    } else if (isRejection(error) && isFirstRequest && leavePageWhenRejected) {
      runLater(TOAST_MS, () => back())
    }
    isFirstRequest = false
    isRetry = false
  })

  function retry() {
    if (request.error.value?.code !== RESPONSE_CODE.NO_PHONE) return
    isRetry = true
    void request.reload()
  }
  onReturn(retry)
  watch(
    () => !phonePrompt.isShown && !lacksPhone(),
    (hasPhone) => {
      if (hasPhone) retry()
    },
  )

  return request
}
