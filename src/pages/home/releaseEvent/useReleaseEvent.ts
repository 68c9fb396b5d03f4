import { nextTick, ref, shallowRef, watch } from 'vue'
import { isHandledByApp, isLoginRequired, isRejection, RequestError, requireData } from '@/apis/http'
import type { ReleaseEventEntry } from '@/apis/records/campaigns'
import {
  getReleaseEventEntry,
  issueReleaseEventTicket,
  remakeReleaseEventTicket,
  submitReleaseEventQuestionnaire,
} from '@/apis/releaseEvent'
import { chooseMediaSource } from '@/components/form/media/mediaSource'
import { pickPhoto } from '@/components/form/media/picked'
import { useAction, useDraft, useSubmission, useRequest } from '@/composables'
import { onLoad, scrollPageTo, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { uploadAliOss } from '@/services/uploads'
import { assertLoggedIn } from '@/store/gate'
import {
  buildAnswerPayload,
  createAnswerState,
  hasSameAnswers,
  isReleaseEventProfileUnchanged,
  normalizeReleaseEventOptions,
  RELEASE_EVENT_STAGE as STAGE,
  RELEASE_EVENT_VIEW_TRANSITION as TRANSITION,
  resolveReleaseEventViewStage,
  trimProfile,
  validateRequiredAnswers,
  type AnswerState,
  type Profile,
  type Transition,
} from './flow'
import type { TicketPicture } from './useTicketPicture'

/**
 * The page on which the user gets an entry ticket for the event. They answer a questionnaire, and then choose the name and
 * the avatar for the ticket.
 */
export function useReleaseEvent(ticketPicture: TicketPicture) {
  const page = usePage()
  const options = normalizeReleaseEventOptions(page.query)
  const entry = shallowRef<ReleaseEventEntry>()
  const stage = ref<number>(STAGE.QUESTIONNAIRE)

  const draftPrefix = `releaseEvent:${options.eventId}`
  const answersDraft = useDraft<AnswerState>(
    () => `${draftPrefix}:answers`,
    () => ({}),
  )
  const profileDraft = useDraft(
    () => `${draftPrefix}:profile`,
    () => ({ displayName: '', avatarUrl: '' }),
  )

  const loadEntry = async () => requireData(await getReleaseEventEntry(options))
  const entryRequest = useRequest(
    async () => {
      const isLinkComplete = Boolean(options.eventId && options.shareCode)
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

  function showEntry(newEntry: ReleaseEventEntry, transition: Transition) {
    entry.value = newEntry
    answersDraft.mergeServerDraft(createAnswerState(newEntry.questions, newEntry.answers))
    profileDraft.mergeServerDraft(trimProfile(newEntry))
    stage.value = resolveReleaseEventViewStage(newEntry, transition)
    if (stage.value === STAGE.TICKET) void ticketPicture.generate()
    void nextTick(() => scrollPageTo(page, 0, false))
  }

  const submitAnswers = useSubmission<AnswerState, ReleaseEventEntry>({
    isUnique: true,
    async send(answers, signal) {
      const answersJson = JSON.stringify(buildAnswerPayload(entry.value?.questions, answers))
      return requireData(await submitReleaseEventQuestionnaire({ ...options, answersJson }, { signal }))
    },
    receiptCheck: {
      async wasReceived(answers) {
        const { questions, answers: storedAnswers } = await loadEntry()
        return hasSameAnswers(questions, answers, createAnswerState(questions, storedAnswers))
      },
    },
    async onSuccess(answers, newEntry) {
      answersDraft.markSaved(answers)
      showEntry(newEntry ?? (await loadEntry()), TRANSITION.QUESTIONNAIRE_SUBMITTED)
    },
  })

  function submit() {
    const unansweredQuestion = validateRequiredAnswers(entry.value?.questions, answersDraft.value.value)
    if (unansweredQuestion) toast(`请完成：${unansweredQuestion}`)
    else void submitAnswers(answersDraft.value.value)
  }

  const uploadAvatar = useAction(async (file: { path: string }) => {
    const { data } = await uploadAliOss(file, true, 'release-event-avatar').catch(failWith('头像上传失败，请重试'))
    profileDraft.value.value.avatarUrl = data
  })
  const chooseSource = useAction(() => chooseMediaSource())
  // Not an action as a whole: if the user leaves the picker without a choice, some phones never say so, and the button would
  // stay locked.
  async function chooseAvatar() {
    const source = await chooseSource()
    const file = source && (await pickPhoto(source))
    if (file) await uploadAvatar(file)
  }

  const saveProfile = useSubmission<Profile, ReleaseEventEntry | undefined>({
    isUnique: true,
    /** Returns the entry if the server already has a ticket with this profile. */
    async send(newProfile, signal) {
      // The entry on this page may be older than the ticket, for example if the response with the ticket was lost.
      const latestEntry = await loadEntry().catch(failWith('入场券加载失败，请重试'))
      if (isReleaseEventProfileUnchanged(latestEntry, newProfile)) return latestEntry
      const saveTicket = latestEntry.ticketNo ? remakeReleaseEventTicket : issueReleaseEventTicket
      await saveTicket({ ...options, ...newProfile }, { signal })
      return undefined
    },
    receiptCheck: { wasReceived: async (newProfile) => isReleaseEventProfileUnchanged(await loadEntry(), newProfile) },
    async onSuccess(newProfile, latestEntry) {
      profileDraft.markSaved(trimProfile(newProfile))
      const failAfterSaving = failWith('入场券资料已保存，但入场券加载失败，请重试')
      showEntry(latestEntry ?? (await loadEntry().catch(failAfterSaving)), TRANSITION.TICKET_READY)
    },
  })

  async function makeTicket() {
    if (ticketPicture.generating.value) return
    const newProfile = trimProfile(profileDraft.value.value)
    if (!newProfile.avatarUrl) toast('请上传头像')
    else if (!newProfile.displayName) toast('请输入姓名')
    else await saveProfile(newProfile)
  }

  return {
    entry,
    errorMessage: entryRequest.errorMessage,
    stage,
    answers: answersDraft.value,
    profile: profileDraft.value,
    loadPage,
    submit,
    isSubmitting: submitAnswers.isRunning,
    chooseAvatar,
    makeTicket,
    isSavingProfile: saveProfile.isRunning,
  }
}

/**
 * Returns a handler for `catch`, which throws an error with this message instead. Errors to which the app as a whole reacts,
 * and those after which the user has to log in, stay as they are.
 */
const failWith =
  (message: string) =>
  (error: unknown): never => {
    const keepsError = isHandledByApp(error) || isLoginRequired(error)
    throw keepsError ? error : new RequestError(message)
  }

/** Does the same, but prefers the server's message if the server has rejected the request. */
const failWithServerMessageOr =
  (fallbackMessage: string) =>
  (error: unknown): never => {
    const serverMessage = isRejection(error) ? error.userMessage : ''
    return failWith(serverMessage || fallbackMessage)(error)
  }
