import { computed } from 'vue'
import { requireData } from '@/apis/http'
import { TRAIN_TYPE } from '@/apis/records/training'
import type { TrainingBuyExplain } from '@/apis/records/trainingOrders'
import { getSignUpForm, getTrainingTicketDetail } from '@/apis/training'
import { useRequest } from '@/composables'
import { toList } from '@/utils/lists'
import { getPriceOptions } from '../priceOptions'
import { withOption, type PriceOption, type SignUpTicketInfo } from '../prices'
import type { Project } from '../useProject'

interface SignUpRequestOptions {
  promoterId: number
  /** The price option that the user has chosen on the page of the ticket. */
  optionId: number | undefined
}

/**
 * Loads what the server sends for the sign-up form: the ticket and its prices, and what the server knows about the
 * user. If the ticket is sold in price options, the prices are those of the chosen option.
 */
export function useSignUpRequest(project: Project, { promoterId, optionId }: SignUpRequestOptions) {
  const ticketParams = { trainingTicketId: project.ticketId, recommendId: promoterId }

  const request = useRequest(async () => {
    project.assertTicketId()
    const response = requireData(await getSignUpForm(ticketParams))
    project.redirectIfOtherProject(response.type) // Throws if it redirects.
    const loadedInfo = { ...response, type: Number(response.type) } // The server sends a number or a string.
    return withOption(loadedInfo, await loadChosenOption(loadedInfo))
  })

  async function loadChosenOption({ type, examItems }: TrainingBuyExplain): Promise<PriceOption | undefined> {
    if (optionId === undefined) return undefined
    if (type === TRAIN_TYPE.EXAM) return undefined // Exams are chosen in the form itself.
    const isChosen = ({ id }: PriceOption) => Number(id) === optionId
    // For a summit, this response contains the options, in `examItems`. Those of other tickets are only in the record
    // of the ticket.
    const summitOption = toList(examItems).find(isChosen)
    if (summitOption) return { ...summitOption, name: summitOption.itemName }
    const ticket = requireData(await getTrainingTicketDetail(ticketParams))
    return getPriceOptions(ticket).find(isChosen)
  }

  const ticketInfo = computed((): SignUpTicketInfo => request.data.value ?? {})
  const isExam = computed(() => ticketInfo.value.type === TRAIN_TYPE.EXAM)
  return { request, ticketInfo, isExam }
}
