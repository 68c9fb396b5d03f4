import { computed, ref } from 'vue'
import { PARTICIPANT_MODE } from '@/apis/records/trainingOrders'
import { BUYER_FIELDS, COMPANION_FIELDS, usePerson } from '@/components/form/person/usePerson'

export type Participants = ReturnType<typeof useParticipants>

const MAX_FOREIGN_PHONE_LENGTH = 15

interface ParticipantsOptions {
  /** Whether the user already has a ticket, so that the form is only for a companion. */
  isAddingCompanion: boolean
  allowsForeignPhones: boolean
}

/** Who takes part in a training, and the form fields with their personal details. */
export function useParticipants({ isAddingCompanion, allowsForeignPhones }: ParticipantsOptions) {
  /**
   * `BUYER`, `BUYER_AND_COMPANION` or `ADDED_COMPANION`. The fourth mode only differs from `BUYER` for the server, so
   * `useSignUpOrder` sets it.
   */
  const participantMode = ref<number>(isAddingCompanion ? PARTICIPANT_MODE.ADDED_COMPANION : PARTICIPANT_MODE.BUYER)
  /** Whether the form asks for the details of a companion. */
  const hasCompanion = computed(() => participantMode.value !== PARTICIPANT_MODE.BUYER)

  const buyer = usePerson(BUYER_FIELDS)
  const companionPhone = allowsForeignPhones
    ? { ...COMPANION_FIELDS.phone, maxLength: MAX_FOREIGN_PHONE_LENGTH }
    : COMPANION_FIELDS.phone
  const companion = usePerson({ ...COMPANION_FIELDS, phone: companionPhone })

  /** Shows an error at each invalid field, and returns whether there is none. */
  function validate(): boolean {
    // Both are validated before the results are combined, so that both show their errors.
    const isBuyerValid = isAddingCompanion || buyer.validate()
    const isCompanionValid = !hasCompanion.value || companion.validate()
    return isBuyerValid && isCompanionValid
  }

  /** Returns an error if the user has entered the same person twice. Call this once `validate` has succeeded. */
  function getSamePersonError(): string | undefined {
    if (participantMode.value !== PARTICIPANT_MODE.BUYER_AND_COMPANION) return undefined
    // Identity numbers can end with an x in either case.
    const isSame = (key: 'phone' | 'identity') =>
      buyer.fields[key].value.toUpperCase() === companion.fields[key].value.toUpperCase()
    if (isSame('phone')) return '同行人手机号不能与购票人一致'
    if (isSame('identity')) return '同行人身份证号不能与购票人一致'
    return undefined
  }

  return {
    participantMode,
    hasCompanion,
    buyer,
    companion,
    validate,
    getSamePersonError,
    hasInput: () => buyer.hasInput() || companion.hasInput(),
  }
}
