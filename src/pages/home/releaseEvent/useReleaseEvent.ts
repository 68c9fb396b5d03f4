import { nextTick, ref, shallowRef, watch } from 'vue'
import { RequestError, requireData } from '@/apis/http'
import type { ReleaseEventEntry } from '@/apis/records/releaseEvent'
import { getReleaseEventEntry } from '@/apis/releaseEvent'
import { useRequest } from '@/composables'
import { onLoad, scrollPageTo, usePage } from '@/navigation'
import { assertLoggedIn } from '@/store/gate'
import { failWithServerMessageOr } from './errorMessages'
import {
  normalizeReleaseEventOptions,
  RELEASE_EVENT_STAGE as STAGE,
  RELEASE_EVENT_VIEW_TRANSITION as TRANSITION,
  resolveReleaseEventViewStage,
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
  const link = normalizeReleaseEventOptions(page.query)
  /** What the server knows about the user and the event. */
  const entry = shallowRef<ReleaseEventEntry>()
  const stage = ref<number>(STAGE.QUESTIONNAIRE)
  const loadEntry = async () => requireData(await getReleaseEventEntry(link))

  const questionnaire = useQuestionnaire({
    link,
    entry,
    loadEntry,
    onSubmitted: (newEntry) => showEntry(newEntry, TRANSITION.QUESTIONNAIRE_SUBMITTED),
  })
  const ticketProfile = useTicketProfile({
    link,
    loadEntry,
    onSaved: (newEntry) => showEntry(newEntry, TRANSITION.TICKET_READY),
  })

  function showEntry(newEntry: ReleaseEventEntry, transition: Transition) {
    entry.value = newEntry
    questionnaire.showStoredAnswers(newEntry)
    ticketProfile.showStoredProfile(newEntry)
    stage.value = resolveReleaseEventViewStage(newEntry, transition)
    if (stage.value === STAGE.TICKET) void ticketPicture.generate()
    void nextTick(() => scrollPageTo(page, 0, false))
  }

  const entryRequest = useRequest(
    async () => {
      const isLinkComplete = Boolean(link.eventId && link.shareCode)
      if (!isLinkComplete) throw new RequestError('活动链接缺少必要参数，请联系助教重新获取')
      assertLoggedIn()
      return loadEntry().catch(failWithServerMessageOr('活动加载失败，请稍后重试'))
    },
    { immediate: false },
  )
  watch(entryRequest.data, (newEntry) => {
    if (newEntry) showEntry(newEntry, TRANSITION.ENTER)
  })
  function loadPage() {
    entryRequest.reset()
    void entryRequest.reload()
  }
  onLoad(loadPage)

  async function makeTicket() {
    if (!ticketPicture.isGenerating.value) await ticketProfile.saveProfile()
  }

  return {
    entry,
    errorMessage: entryRequest.errorMessage,
    stage,
    loadPage,
    questionnaire,
    ticketProfile,
    makeTicket,
  }
}
