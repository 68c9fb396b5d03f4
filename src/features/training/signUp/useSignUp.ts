import { computed, watch } from 'vue'
import { requireData } from '@/apis/http'
import { COMPANION_OPTION, TRAIN_TYPE, type TrainingBuyExplain } from '@/apis/records/training'
import { getBuyTicketExplain, getTrainingTicketDetail } from '@/apis/training'
import { useOrganizerFields } from '@/components/form/organizerFields/useOrganizerFields'
import { UNSAVED_PERSONAL_DATA, UNSAVED_PERSONAL_DATA_AND_PHOTOS } from '@/components/form/person/unsavedWarnings'
import { useLeaveGuard, useRequest } from '@/composables'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { toCentsOrZero } from '@/utils/prices'
import { getPriceOptions } from '../priceOptions'
import { withOption, type PriceOption, type SignUpForm } from '../prices'
import { readSignUpQuery } from '../signUpChoice'
import type { Project } from '../useProject'
import { parseRecommendId } from './parseRecommendId'
import { useExamForm } from './useExamForm'
import { useParticipants } from './useParticipants'
import { useSignUpPrice } from './useSignUpPrice'

export type SignUp = ReturnType<typeof useSignUp>

/** The sign-up form for a training: who takes part, what the organizers have to know about them, and what it costs. */
export function useSignUp(project: Project) {
  const { query } = usePage()
  const trainingTicketId = project.ticketId
  const recommendId = parseRecommendId(query.promoteId)
  const choice = readSignUpQuery(query)
  /** Only AI courses are sold to companions from abroad. */
  const allowsForeignPhones = project.key === 'ai'

  const request = useRequest(async () => {
    project.assertTicketId()
    const response = requireData(await getBuyTicketExplain({ trainingTicketId, recommendId }))
    project.redirectIfOtherProject(response.type)
    const loadedForm = { ...response, type: Number(response.type) }
    return withOption(loadedForm, await loadChosenOption(loadedForm))
  })
  const form = computed((): SignUpForm => request.data.value ?? {})
  const isExam = computed(() => form.value.type === TRAIN_TYPE.EXAM)

  /** The form contains the price options of a summit. For other tickets, the ticket has to be loaded. */
  async function loadChosenOption({ type, examItems = [] }: TrainingBuyExplain): Promise<PriceOption | undefined> {
    if (!choice.optionId || type === TRAIN_TYPE.EXAM) return undefined
    const isChosen = ({ id }: PriceOption) => Number(id) === choice.optionId
    const summitOption = examItems.find(isChosen)
    if (summitOption) return { ...summitOption, name: summitOption.itemName }
    const ticket = requireData(await getTrainingTicketDetail({ trainingTicketId, recommendId }))
    return getPriceOptions(ticket).find(isChosen)
  }

  const participants = useParticipants({ isAddingCompanion: choice.addsCompanion, allowsForeignPhones })
  const { buyer, companion } = participants
  /** Whether the user can choose between one ticket and two. */
  const canBringCompanion = computed(() => {
    const allowsCompanion = Number(form.value.saleType) === COMPANION_OPTION.ALLOWED
    return allowsCompanion && !choice.addsCompanion && !choice.upgrade
  })

  const organizerFields = useOrganizerFields(
    () => form.value.clientConfigs,
    () => (choice.addsCompanion ? companion : buyer),
  )
  const examForm = useExamForm(() => (isExam.value ? form.value.examItems : undefined), organizerFields)
  const price = useSignUpPrice({
    trainingTicketId,
    recommendId,
    form,
    participants,
    allowsForeignPhones,
    selectedExams: examForm.selectedExams,
    paidCents: toCentsOrZero(choice.upgrade?.paid),
  })

  watch(form, ({ telephone, realName, idCard }) => {
    buyer.prefill({ phone: telephone, name: realName, identity: idCard })
    if (price.needsQuote.value) void price.quote.refresh()
  })

  /** Returns whether the form can be sent. If not, the invalid fields show their errors, or a message says what is wrong. */
  function validate(): boolean {
    if (!participants.validate()) return false
    const error = participants.getSamePersonError() ?? (isExam.value ? examForm.showErrors() : undefined)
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
    form,
    choice,
    recommendId,
    isExam,
    participants,
    canBringCompanion,
    organizerFields,
    examForm,
    price,
    validate,
  }
}
