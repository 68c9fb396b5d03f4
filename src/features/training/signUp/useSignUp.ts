import { computed, watch } from 'vue'
import { COMPANION_OPTION } from '@/apis/records/trainingOrders'
import { useOrganizerFields } from '@/components/form/organizerFields/useOrganizerFields'
import { UNSAVED_PERSONAL_DATA, UNSAVED_PERSONAL_DATA_AND_PHOTOS } from '@/components/form/person/unsavedWarnings'
import { useLeaveGuard } from '@/composables'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { toCentsOrZero } from '@/utils/prices'
import { readSignUpQuery } from '../signUpChoice'
import type { Project } from '../useProject'
import { parsePromoterId } from './parsePromoterId'
import { useExamForm } from './useExamForm'
import { useParticipants } from './useParticipants'
import { useSignUpPrice } from './useSignUpPrice'
import { useSignUpRequest } from './useSignUpRequest'

export type SignUp = ReturnType<typeof useSignUp>

/** The sign-up form for a training: who takes part, what the organizers have to know about them, and what it costs. */
export function useSignUp(project: Project) {
  const { query } = usePage()
  const promoterId = parsePromoterId(query.promoteId)
  const choice = readSignUpQuery(query)
  /** Only AI courses are sold to companions from abroad. */
  const allowsForeignPhones = project.key === 'ai'

  const { request, ticketInfo, isExam } = useSignUpRequest(project, { promoterId, optionId: choice.optionId })

  const participants = useParticipants({ isAddingCompanion: choice.isAddingCompanion, allowsForeignPhones })
  const { buyer, companion } = participants
  /** Whether the user can choose between one ticket and two. */
  const canBringCompanion = computed(() => {
    const allowsCompanion = Number(ticketInfo.value.saleType) === COMPANION_OPTION.ALLOWED
    return allowsCompanion && !choice.isAddingCompanion && !choice.upgrade
  })

  const getConfiguredFields = () => ticketInfo.value.clientConfigs
  const getMainPerson = () => (choice.isAddingCompanion ? companion : buyer)
  const organizerFields = useOrganizerFields(getConfiguredFields, getMainPerson)
  const examForm = useExamForm(() => (isExam.value ? ticketInfo.value.examItems : undefined), organizerFields)
  const price = useSignUpPrice({
    ticketId: project.ticketId,
    promoterId,
    ticketInfo,
    participants,
    allowsForeignPhones,
    selectedExams: examForm.selectedExams,
    paidCents: toCentsOrZero(choice.upgrade?.paidAmount),
  })

  watch(ticketInfo, ({ telephone, realName, idCard }) => {
    buyer.prefill({ phone: telephone, name: realName, identity: idCard })
    if (price.needsQuote.value) void price.quote.refresh()
  })

  /**
   * Returns whether the form can be sent. If not, the invalid fields show their errors, or a message says what is
   * wrong.
   */
  function validate(): boolean {
    if (!participants.validate()) return false
    let error = participants.getSamePersonError()
    // Only orders for exams contain the organizers' fields, so only exams need them.
    if (!error && isExam.value) error = examForm.validate()
    if (error) toast(error)
    return !error
  }

  useLeaveGuard({
    getLossWarning() {
      const hasInput = participants.hasInput() || examForm.hasInput()
      if (!hasInput) return undefined
      return organizerFields.photos.hasPhotos() ? UNSAVED_PERSONAL_DATA_AND_PHOTOS : UNSAVED_PERSONAL_DATA
    },
  })

  return {
    request,
    ticketInfo,
    choice,
    promoterId,
    isExam,
    allowsForeignPhones,
    participants,
    canBringCompanion,
    organizerFields,
    examForm,
    price,
    validate,
  }
}
