import { watch } from 'vue'
import { isRefusal, RESPONSE_CODE } from '@/apis/http'
import { useLater, useRecord } from '@/habits'
import { back, onReturn, topPage, usePage } from '@/navigation'
import { insistOnPhone, phonePrompt } from '@/store/gate'
import { lacksPhone } from '@/store/session'

const TOAST_MS = 1500

interface Options {
  /** By default the phone prompt, without its close button. */
  askToBind?(): unknown
  /** Any other refusal of the first load leads back. */
  leavesWhenRefused?: boolean
}

/** A record that the server gives only to members with a phone. It loads again once they may have bound one. */
export function useBoundRecord<T>(
  load: () => Promise<T>,
  { askToBind = insistOnPhone, leavesWhenRefused }: Options = {},
) {
  const page = usePage()
  const later = useLater()
  const record = useRecord(load)
  let first = true
  // Whoever comes back without a phone isn't sent there again, or they could never leave.
  let cameBack = false

  watch(record.failure, (failure) => {
    if (failure?.code === RESPONSE_CODE.NO_PHONE) {
      if (!cameBack && topPage.value === page) askToBind()
    } else if (isRefusal(failure) && first && leavesWhenRefused) later(TOAST_MS, () => back())
    first = cameBack = false
  })

  function tryAgain() {
    if (record.failure.value?.code !== RESPONSE_CODE.NO_PHONE) return
    cameBack = true
    void record.reload()
  }
  onReturn(tryAgain)
  watch(
    () => !phonePrompt.shown && !lacksPhone(),
    (bound) => bound && tryAgain(),
  )

  return record
}
