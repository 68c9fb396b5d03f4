import { submitCheckResult } from '@/apis/growth'
import { required } from '@/apis/http'
import { useCheckHandIn } from '@/features/selfCheck/fill/useCheckHandIn'
import { MAIN_FORM } from '@/features/selfCheck/routes'
import { useDraft } from '@/habits'
import { promoteIdForOrder } from '@/services/promotion'
import { healthFields, type HealthForm } from './healthData'

interface OlderCheck {
  chosen: number[]
  health: HealthForm
}
const blank = (): OlderCheck => ({ chosen: [], health: { bloodSugar: '', bloodPressure: '', waistline: '' } })

/** The older check, from the first mark to its result. */
export function useOlderCheck(friend = '') {
  const about = () => `olderCheck:${friend}`
  const { value: check, taken } = useDraft(about, blank)

  const fieldsOf = (itemIds: number[]) => ({ itemIds, ...healthFields(check.value.health), friendId: friend })
  const send = useCheckHandIn({
    about,
    whose: { formId: MAIN_FORM, friendId: friend },
    send: async (fields, signal) =>
      required((await submitCheckResult({ ...fields, shareId: promoteIdForOrder() }, { signal }))?.healthData?.id),
    holds: (sent) => JSON.stringify(sent) === JSON.stringify(fieldsOf(check.value.chosen)),
    empty: () => taken('saved', check.value),
  })
  return { check, submit: () => send(fieldsOf(check.value.chosen)) }
}
