import { shallowRef, watch } from 'vue'
import { getUserCheckList } from '@/apis/growth'
import type { Fields } from '@/apis/http'
import type { UserCheckRecord } from '@/apis/records/selfCheck'
import { useRowPrefetch, detectNewRow, useSubmission } from '@/composables'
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
  /** Resolves with the id of the new check. */
  send(check: Fields, signal: AbortSignal): Promise<number>
  /** Whether the form still holds this check. The user may have started another one since it was sent. */
  isInForm(check: Fields): boolean
  /** Runs when the server has received the check. */
  removeDraft(): unknown
  /** Added to the query of the result page. */
  resultQuery?: Params
}

/** Submits a check and opens its result. After a lost response, it looks for the new check among the person's past ones. */
export function useCheckSubmission(options: CheckSubmissionOptions) {
  const { getDraftKey, target, send, isInForm, removeDraft, resultQuery } = options
  const { formId, friendId = '' } = target
  const listFilter = formId === MAIN_FORM_ID ? { fansId: '', friendId } : { id: formId }
  const fetchRows = () => getUserCheckList({ ...listFilter, pageNumber: 1, pageSize: PAGE_SIZE })
  const { getRowsBefore, prefetch } = useRowPrefetch(fetchRows)
  watch(isLoggedIn, prefetch, { immediate: true })

  /** The id of the new check, once the server has received it. */
  const newCheckId = shallowRef<number>()
  // If another page covers the form when the response comes, the result replaces the form as soon as the user returns.
  whenReadyAndVisible(
    () => newCheckId.value,
    () => replace(ROUTES.result, { ID: newCheckId.value, ...resultQuery }),
  )

  /** The id of a check whose response was lost, and that was found in the list. */
  let foundId: number | undefined
  return useSubmission({
    draft: {
      getKey: getDraftKey,
      removeSent(check) {
        if (!isInForm(check)) return
        removeDraft()
        // `onSuccess` doesn't run if the check was found because the user has returned to the form.
        newCheckId.value = foundId
      },
    },
    send,
    receiptCheck: detectNewRow<Fields, UserCheckRecord>({
      getRowsBefore,
      fetchRows,
      pageSize: PAGE_SIZE,
      key: ({ id }) => id,
      matches({ checkDate }, _, sentAt) {
        if (!sentAt || !checkDate) return true
        // A check from another day was made on another phone.
        return Math.abs(parseTime(checkDate).getTime() - sentAt) < DAY_MS
      },
      onFound({ id }) {
        foundId = id
      },
    }),
    lockAfterSuccess: true,
    onSuccess(_, id = foundId) {
      newCheckId.value = id
    },
  })
}
