import { nextTick, ref, shallowRef, watch } from 'vue'
import { RequestError, requireData } from '@/apis/http'
import type { LaunchEventTicket } from '@/apis/records/releaseEvent'
import { getReleaseEventEntry } from '@/apis/releaseEvent'
import { useRequest } from '@/composables'
import { scrollPageTo, usePage } from '@/navigation'
import { requireLoginOrThrow } from '@/store/gate'
import { rethrowWithServerMessageOr } from './errorMessages'
import {
  normalizeReleaseEventOptions as parseEventParams,
  RELEASE_EVENT_STAGE as STAGE,
  RELEASE_EVENT_VIEW_TRANSITION as TRANSITION,
  resolveReleaseEventViewStage as getNextStage,
  type Stage,
  type Transition,
} from './flow'
import { useQuestionnaire } from './useQuestionnaire'
import { useTicketProfile } from './useTicketProfile'

/**
 * The page on which the user gets a ticket for a release event. The user answers a questionnaire, and then chooses the
 * name and the avatar for the ticket. `showTicketPicture` runs when the page has a new ticket.
 */
export function useReleaseEvent(showTicketPicture: () => unknown) {
  const page = usePage()
  const eventParams = parseEventParams(page.query)
  /**
   * The server's record of the user and the event: the questions, and the user's answers, profile and ticket as far as
   * they exist.
   */
  const entry = shallowRef<LaunchEventTicket>()
  const stage = ref<Stage>(STAGE.QUESTIONNAIRE)
  const loadEntry = async () => requireData(await getReleaseEventEntry(eventParams))

  const questionnaire = useQuestionnaire({
    eventParams,
    entry,
    loadEntry,
    onSubmitted: (newEntry) => showEntry(newEntry, TRANSITION.QUESTIONNAIRE_SUBMITTED),
  })
  const ticketProfile = useTicketProfile({
    eventParams,
    loadEntry,
    onSaved: (newEntry) => showEntry(newEntry, TRANSITION.TICKET_READY),
  })

  /** Shows the stage that follows the transition. */
  function showEntry(newEntry: LaunchEventTicket, transition: Transition) {
    entry.value = newEntry
    questionnaire.showStoredAnswers(newEntry)
    ticketProfile.showStoredProfile(newEntry)
    stage.value = getNextStage(newEntry, transition)
    if (stage.value === STAGE.TICKET) showTicketPicture()
    const isSmooth = false
    void nextTick(() => scrollPageTo(page, 0, isSmooth))
  }

  // Only for the first entry. The later ones come from the submissions above.
  const firstEntryRequest = useRequest(async () => {
    const isLinkComplete = Boolean(eventParams.eventId && eventParams.shareCode)
    if (!isLinkComplete) throw new RequestError('活动链接缺少必要参数，请联系助教重新获取')
    requireLoginOrThrow()
    return loadEntry().catch(rethrowWithServerMessageOr('活动加载失败，请稍后重试'))
  })
  watch(firstEntryRequest.data, (newEntry) => {
    if (newEntry) showEntry(newEntry, TRANSITION.ENTER)
  })
  function retryLoading() {
    firstEntryRequest.reset() // Removes the error, so that the page shows that it is loading.
    void firstEntryRequest.reload()
  }

  return { entry, errorMessage: firstEntryRequest.errorMessage, stage, retryLoading, questionnaire, ticketProfile }
}
