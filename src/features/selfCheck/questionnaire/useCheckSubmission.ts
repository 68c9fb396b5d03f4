import { shallowRef, watch } from 'vue'
import type { Fields } from '@/apis/http'
import type { PastCheck } from '@/apis/records/selfCheckResults'
import { getUserCheckList } from '@/apis/selfCheck'
import { useRowPrefetch, createNewRowCheck, useSubmission } from '@/composables'
import { replace, type Params } from '@/navigation'
import { isLoggedIn } from '@/store/session'
import { parseTime } from '@/utils/dates'
import { MAIN_FORM_ID, ROUTES } from '../routes'
import { whenReadyAndVisible } from '../whenReadyAndVisible'
import type { CheckTarget } from './drafts'

const DAY_MS = 24 * 3600_000
const PAGE_SIZE = 20

interface CheckSubmissionOptions {
  /** Returns the key of the check's draft. */
  getDraftKey(): string
  target: CheckTarget
  /** Sends the check, and resolves with the id of the new check. */
  send(check: Fields, signal: AbortSignal): Promise<number>
  /** Whether the form still contains this check. The user may have started another check since this one was sent. */
  isStillInForm(check: Fields): boolean
  /** Removes the draft of the form. Runs once the server has received the check in the form. */
  removeDraft(): unknown
  /** Added to the query of the result page. */
  resultQuery?: Params
}

/**
 * Submits a health self-check, and replaces the form with the result. If the response gets lost, the app looks for the
 * new check in the list of the person's past checks.
 */
export function useCheckSubmission(options: CheckSubmissionOptions) {
  const { getDraftKey, target, send, isStillInForm, removeDraft, resultQuery } = options
  const fetchPastChecks = () => getUserCheckList({ ...getListFilter(target), pageNumber: 1, pageSize: PAGE_SIZE })
  // After a lost response, the app recognizes the new check because it wasn't in the list before the submission.
  const { getRowsBefore: getChecksBeforeSubmission, prefetch: prefetchPastChecks } = useRowPrefetch(fetchPastChecks)
  // The list can only be loaded after the login.
  watch(isLoggedIn, () => prefetchPastChecks(), { immediate: true })

  /**
   * The id of the latest check that the server has received. The response contains it. If that is lost, the app gets it
   * from the list of past checks.
   */
  let receivedCheckId: number | undefined

  /** As soon as this is set, the result of this check replaces the form. */
  const resultId = shallowRef<number>()
  function openResult() {
    resultId.value = receivedCheckId
  }
  // If another page covers the form at that time, this waits until the user returns.
  whenReadyAndVisible(
    () => resultId.value,
    () => replace(ROUTES.result, { ID: resultId.value, ...resultQuery }),
  )

  return useSubmission({
    draft: {
      getKey: getDraftKey,
      removeSent(check) {
        if (!isStillInForm(check)) return
        removeDraft()
        openResult() // `onSuccess` doesn't run if the app only finds the check when the user opens the form again.
      },
    },
    async send(check, signal) {
      receivedCheckId = await send(check, signal)
    },
    lostResponseCheck: createNewRowCheck<Fields, PastCheck>({
      getRowsBefore: getChecksBeforeSubmission,
      fetchRows: fetchPastChecks,
      pageSize: PAGE_SIZE,
      getKey: ({ id }) => id,
      matches: ({ checkDate }, _check, sentAt) => mayHaveBeenSentAt(checkDate, sentAt),
      onFound({ id }) {
        receivedCheckId = id
      },
    }),
    lockAfterSuccess: true,
    onSuccess: openResult,
  })
}

/** Returns the fields that select the person's past checks with this form. */
function getListFilter({ formId, friendId = '' }: CheckTarget): Fields {
  // The list of the main form can be that of a fan or a friend. The app sends both fields, even if they are empty.
  if (formId === MAIN_FORM_ID) return { fansId: '', friendId }
  // Users fill in all other forms only for themselves.
  return { id: formId }
}

/**
 * Whether a check in the list may be the check that this phone has sent at `sentAt`. The clocks of the phone and the
 * server may differ by some hours. If the times differ by a day or more, it is another check.
 */
function mayHaveBeenSentAt(checkDate: number | undefined, sentAt: number | undefined): boolean {
  if (!sentAt || !checkDate) return true
  return Math.abs(parseTime(checkDate).getTime() - sentAt) < DAY_MS
}
