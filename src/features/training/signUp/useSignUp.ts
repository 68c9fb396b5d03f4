import { computed, ref, watch } from 'vue'
import { requireData } from '@/apis/http'
import { PARTICIPANTS, SALE_TYPE, TRAIN_TYPE, type TrainingBuyExplain } from '@/apis/records/training'
import { getBuyTicketExplain, getTrainingTicketDetail } from '@/apis/study'
import { useClientFields } from '@/components/form/clientFields/useClientFields'
import { UNSAVED_PERSONAL_DATA, UNSAVED_PERSONAL_DATA_AND_PHOTOS } from '@/components/form/person/unsavedWarnings'
import { BUYER_FIELDS, COMPANION_FIELDS, usePerson } from '@/components/form/person/usePerson'
import { useLeaveGuard, useRequest } from '@/composables'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { toCentsOrZero } from '@/utils/prices'
import { getOptions } from '../detail/sale'
import { getAmountToPay, getOriginalPrices, withOption, type PriceOption } from '../prices'
import { readSignUpQuery } from '../signUpChoice'
import type { Project } from '../useProject'
import { useExamForm } from './useExamForm'
import { useQuote } from './useQuote'

export type SignUp = ReturnType<typeof useSignUp>

/** The server stores the id of the referrer in four bytes. */
const MAX_RECOMMEND_ID = 2 ** 31 - 1
const MAX_FOREIGN_PHONE_LENGTH = 15

/** The id of the user who has referred this one. Returns 0 for none, and for an id that the server would reject. */
export function parseRecommendId(value: string | undefined): number {
  const id = Number(value)
  const isValid = Number.isInteger(id) && id >= 0 && id <= MAX_RECOMMEND_ID
  return isValid ? id : 0
}

/** The sign-up form for a training: who comes, what has to be known about them, and what it costs. */
export function useSignUp(project: Project) {
  const { query } = usePage()
  const trainingTicketId = project.ticketId
  const recommendId = parseRecommendId(query.promoteId)
  const isAi = project.key === 'ai'
  const choice = readSignUpQuery(query)
  const isAddingCompanion = Boolean(choice.addsCompanion)
  const isUpgrading = Boolean(choice.upgrade)
  const paidCents = toCentsOrZero(choice.upgrade?.paid)

  const request = useRequest(async () => {
    project.assertTicketId()
    const response = requireData(await getBuyTicketExplain({ trainingTicketId, recommendId }))
    project.redirectIfOtherProject(response.type, recommendId)
    const form = { ...response, type: Number(response.type) }
    return withOption(form, await loadChosenOption(form))
  })

  /** The form contains the price options of a summit. For other tickets, the ticket has to be loaded. */
  async function loadChosenOption({ type, examItems = [] }: TrainingBuyExplain): Promise<PriceOption | undefined> {
    if (!choice.optionId || type === TRAIN_TYPE.EXAM) return undefined
    const isChosen = ({ id }: PriceOption) => Number(id) === choice.optionId
    const summitOption = examItems.find(isChosen)
    if (summitOption) return { ...summitOption, name: summitOption.itemName }
    const ticket = requireData(await getTrainingTicketDetail({ trainingTicketId, recommendId }))
    return getOptions(ticket).find(isChosen)
  }

  const form = computed((): ReturnType<typeof withOption> => request.data.value ?? {})
  const isExam = computed(() => form.value.type === TRAIN_TYPE.EXAM)
  /** The price depends on the people, so the server has to calculate it. */
  const needsQuote = computed(() => form.value.type === TRAIN_TYPE.AI || Boolean(form.value.individualQuoteRequired))

  // The people

  const canBringCompanion = computed(
    () => Number(form.value.saleType) === SALE_TYPE.WITH_COMPANION && !isAddingCompanion && !isUpgrading,
  )
  /** One of `PARTICIPANTS`. */
  const participants = ref<number>(isAddingCompanion ? PARTICIPANTS.ADDED_COMPANION : PARTICIPANTS.BUYER)
  const hasCompanion = computed(() => participants.value !== PARTICIPANTS.BUYER)
  const buyer = usePerson(BUYER_FIELDS)
  const companion = usePerson({
    ...COMPANION_FIELDS,
    phone: { ...COMPANION_FIELDS.phone, max: isAi ? MAX_FOREIGN_PHONE_LENGTH : undefined },
  })
  const clientFields = useClientFields(
    () => form.value.clientConfigs,
    () => (isAddingCompanion ? companion : buyer),
  )
  const examForm = useExamForm(() => (isExam.value ? form.value.examItems : undefined), clientFields)

  // The price

  const quote = useQuote({
    trainingTicketId,
    recommendId,
    isNeeded: () => needsQuote.value,
    getParticipants: () => participants.value,
    getCompanionPhone: () => companion.fields.phone.value,
  })
  const personCount = computed(() => (participants.value === PARTICIPANTS.BUYER_AND_COMPANION ? 2 : 1))
  /** In cents. Undefined while the server hasn't calculated it. */
  const amountToPay = computed(() =>
    needsQuote.value ? quote.cents.value : getAmountToPay(form.value, personCount.value, paidCents),
  )
  /** Shown crossed out, in cents. */
  const originalPrices = computed(() => {
    const prices = getOriginalPrices(form.value, examForm.selectedExams.value, paidCents, personCount.value)
    if (!needsQuote.value) return prices
    // A calculated price may be higher than the usual one, which would then look like a discount.
    return prices.filter((cents) => cents > (amountToPay.value ?? 0))
  })

  watch(form, ({ telephone, realName, idCard }) => {
    buyer.prefill({ phone: telephone, name: realName, identity: idCard })
    if (needsQuote.value) void quote.refresh()
  })

  /** Returns whether the form can be sent. If not, the invalid fields show their errors, or a message says what is wrong. */
  function validate(): boolean {
    const isBuyerValid = isAddingCompanion || buyer.validate()
    const isCompanionValid = !hasCompanion.value || companion.validate()
    if (!isBuyerValid || !isCompanionValid) return false
    const error = getSamePersonError() ?? (isExam.value ? examForm.showErrors() : undefined)
    if (error) toast(error)
    return !error
  }

  function getSamePersonError(): string | undefined {
    if (participants.value !== PARTICIPANTS.BUYER_AND_COMPANION) return undefined
    const isSame = (key: 'phone' | 'identity') =>
      buyer.fields[key].value.toUpperCase() === companion.fields[key].value.toUpperCase()
    if (isSame('phone')) return '同行人手机号不能与购票人一致'
    if (isSame('identity')) return '同行人身份证号不能与购票人一致'
    return undefined
  }

  useLeaveGuard({
    getLossWarning() {
      const hasInput = buyer.hasInput() || companion.hasInput() || examForm.hasInput()
      if (!hasInput) return undefined
      return clientFields.hasPhotos() ? UNSAVED_PERSONAL_DATA_AND_PHOTOS : UNSAVED_PERSONAL_DATA
    },
  })

  return {
    request,
    form,
    choice,
    recommendId,
    isAi,
    isAddingCompanion,
    isUpgrading,
    isExam,
    needsQuote,
    canBringCompanion,
    participants,
    hasCompanion,
    buyer,
    companion,
    clientFields,
    examForm,
    quote,
    amountToPay,
    originalPrices,
    validate,
  }
}
