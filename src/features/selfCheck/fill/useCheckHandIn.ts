import { shallowRef, watch } from 'vue'
import { getUserCheckList } from '@/apis/growth'
import type { Fields } from '@/apis/http'
import type { UserCheckRecord } from '@/apis/records/selfCheck'
import { earlyRows, newAmong, useHandIn } from '@/habits'
import { replace, type Params } from '@/navigation'
import { isLoggedIn } from '@/store/session'
import { readTime } from '@/utils/dates'
import { MAIN_FORM, ROUTES } from '../routes'
import { whenShown } from '../whenShown'
import type { Whose } from './drafts'

const DAY_MS = 24 * 3600_000
const PAGE_SIZE = 20

interface CheckHandIn {
  about(): string
  whose: Whose
  /** Answers the new check's id. */
  send(check: Fields, signal: AbortSignal): Promise<number>
  /** Whether this check is the one that is filled in here; a new one may have been begun since. */
  holds(check: Fields): boolean
  /** The server has it: what it was made of leaves the phone. */
  empty(): unknown
  /** For the result page, beside the id. */
  query?: Params
}

/** Hands in a check and opens its result. After a lost answer it is looked for among the person's checks. */
export function useCheckHandIn({ about, whose: { formId, friendId = '' }, send, holds, empty, query }: CheckHandIn) {
  const whose = formId === MAIN_FORM ? { fansId: '', friendId } : { id: formId }
  const fetch = () => getUserCheckList({ ...whose, pageNumber: 1, pageSize: PAGE_SIZE })
  const earlier = earlyRows(fetch)
  watch(isLoggedIn, (now) => now && earlier.look(), { immediate: true })

  // The answer may come while another page lies on top; this one must not stay behind it to be sent again.
  const checkId = shallowRef<number>()
  whenShown(
    () => checkId.value,
    () => replace(ROUTES.result, { ID: checkId.value, ...query }),
  )

  let foundId: number | undefined
  return useHandIn({
    box: {
      name: about,
      empty(check) {
        if (!holds(check)) return
        empty()
        checkId.value = foundId // one that was found when the form is seen again leads to its result, too
      },
    },
    send,
    ...newAmong<Fields, UserCheckRecord>({
      shown: earlier.shown,
      fetch,
      size: PAGE_SIZE,
      key: ({ id }) => id,
      // Of a later day, it was made on another phone.
      is: ({ checkDate }, _, since) => !since || !checkDate || Math.abs(readTime(checkDate).getTime() - since) < DAY_MS,
      found({ id }) {
        foundId = id
      },
    }),
    untilGone: true,
    done(_, id = foundId) {
      checkId.value = id
    },
  })
}
