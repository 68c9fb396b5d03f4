import { nextTick, ref, shallowRef, watch } from 'vue'
import { RequestError, requireData } from '@/apis/http'
import type { ReleaseEventEntry } from '@/apis/records/releaseEvent'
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
import type { TicketPicture } from './useTicketPicture'
import { useTicketProfile } from './useTicketProfile'

/**
 * The page on which the user gets an entry ticket for a release event. The user answers a questionnaire, and then
 * chooses the name and the avatar for the ticket.
 */
export function useReleaseEvent(ticketPicture: TicketPicture) {
  const page = usePage()
  const eventParams = parseEventParams(page.query)
  /** The user's entry for the event: the questions, and the user's answers, profile and ticket as far as they exist. */
  const entry = shallowRef<ReleaseEventEntry>()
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

  /** Shows the step that follows the transition. If that is the ticket, its picture is drawn. */
  function showEntry(newEntry: ReleaseEventEntry, transition: Transition) {
    entry.value = newEntry
    questionnaire.showStoredAnswers(newEntry)
    ticketProfile.showStoredProfile(newEntry)
    stage.value = getNextStage(newEntry, transition)
    if (stage.value === STAGE.TICKET) void ticketPicture.generate() // Waits until the ticket is rendered.
    const isSmooth = false
    void nextTick(() => scrollPageTo(page, 0, isSmooth))
  }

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

  /** Saves the profile. After that, `showEntry` shows the ticket. */
  async function makeTicket() {
    if (!ticketPicture.isGenerating.value) await ticketProfile.saveProfile()
  }

  return {
    entry,
    errorMessage: firstEntryRequest.errorMessage,
    stage,
    retryLoading,
    questionnaire,
    ticketProfile,
    makeTicket,
  }
}
