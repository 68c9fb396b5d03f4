import { shallowRef, watch } from 'vue'
import type { Fields } from '@/apis/http'
import type { UserCheckRecord } from '@/apis/records/selfCheckResults'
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
  /** Removes the draft of the check in the form. Runs when the server has received this check. */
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
  // After a lost response, the app recognizes the new check because it wasn't in the list before. `prefetch` does
  // nothing for guests.
  const { getRowsBefore, prefetch } = useRowPrefetch(fetchPastChecks)
  watch(isLoggedIn, () => prefetch(), { immediate: true })

  /** The check that the server has received. As soon as this is set, the result replaces the form. */
  const receivedCheckId = shallowRef<number>()
  // If another page covers the form at that time, this waits until the user returns.
  whenReadyAndVisible(
    () => receivedCheckId.value,
    () => replace(ROUTES.result, { ID: receivedCheckId.value, ...resultQuery }),
  )

  /**
   * The id of a check whose response was lost, and which was then found in the list. `useSubmission` calls `onFound`
   * before `removeSent` and `onSuccess`.
   */
  let foundCheckId: number | undefined
  return useSubmission({
    draft: {
      getKey: getDraftKey,
      removeSent(check) {
        if (!isStillInForm(check)) return
        removeDraft()
        // If the app finds the check when the user opens the form again, `onSuccess` doesn't run.
        if (foundCheckId !== undefined) receivedCheckId.value = foundCheckId
      },
    },
    send,
    lostResponseCheck: createNewRowCheck<Fields, UserCheckRecord>({
      getRowsBefore,
      fetchRows: fetchPastChecks,
      pageSize: PAGE_SIZE,
      getKey: ({ id }) => id,
      matches: ({ checkDate }, _, sentAt) => mayHaveBeenSentAt(checkDate, sentAt),
      onFound({ id }) {
        foundCheckId = id
      },
    }),
    lockAfterSuccess: true,
    onSuccess(_, newCheckId) {
      const wasResponseLost = newCheckId === undefined
      receivedCheckId.value = wasResponseLost ? foundCheckId : newCheckId
    },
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
