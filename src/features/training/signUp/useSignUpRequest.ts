import { computed } from 'vue'
import { requireData } from '@/apis/http'
import { TRAIN_TYPE, type TrainingBuyExplain } from '@/apis/records/training'
import { getBuyTicketExplain, getTrainingTicketDetail } from '@/apis/training'
import { useRequest } from '@/composables'
import { getPriceOptions } from '../priceOptions'
import { withOption, type PriceOption, type SignUpForm } from '../prices'
import type { Project } from '../useProject'

interface SignUpRequestOptions {
  promoterId: number
  /** The price option that the user has chosen on the page of the ticket. */
  optionId: number | undefined
}

/** Loads the server's part of the sign-up form, with the prices of the chosen option. */
export function useSignUpRequest(project: Project, { promoterId, optionId }: SignUpRequestOptions) {
  const ticketParams = { trainingTicketId: project.ticketId, recommendId: promoterId }

  const request = useRequest(async () => {
    project.assertTicketId()
    const response = requireData(await getBuyTicketExplain(ticketParams))
    project.redirectIfOtherProject(response.type) // Throws if it redirects.
    const loadedForm = { ...response, type: Number(response.type) }
    return withOption(loadedForm, await loadChosenOption(loadedForm))
  })

  async function loadChosenOption({ type, examItems = [] }: TrainingBuyExplain): Promise<PriceOption | undefined> {
    const hasOption = optionId !== undefined && type !== TRAIN_TYPE.EXAM // Exams are chosen in the form itself.
    if (!hasOption) return undefined
    const isChosen = ({ id }: PriceOption) => Number(id) === optionId
    // The server sends the options of a summit in `examItems`. For other tickets, the ticket has to be loaded.
    const summitOption = examItems.find(isChosen)
    if (summitOption) return { ...summitOption, name: summitOption.itemName }
    const ticket = requireData(await getTrainingTicketDetail(ticketParams))
    return getPriceOptions(ticket).find(isChosen)
  }

  const form = computed((): SignUpForm => request.data.value ?? {})
  const isExam = computed(() => form.value.type === TRAIN_TYPE.EXAM)
  return { request, form, isExam }
}
