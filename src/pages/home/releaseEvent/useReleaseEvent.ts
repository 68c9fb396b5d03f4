import { nextTick, ref, shallowRef, watch } from 'vue'
import { isRefusal, RequestError, required } from '@/apis/http'
import type { ReleaseEventEntry } from '@/apis/records/campaigns'
import {
  getReleaseEventEntry,
  issueReleaseEventTicket,
  remakeReleaseEventTicket,
  submitReleaseEventQuestionnaire,
} from '@/apis/releaseEvent'
import { askSource } from '@/components/form/media/mediaSource'
import { pickPhoto } from '@/components/form/media/picked'
import { useAction, useDraft, useHandIn, useRecord } from '@/habits'
import { onLoad, scrollPageTo, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { uploadAliOss } from '@/services/uploads'
import { needLogin } from '@/store/gate'
import {
  buildAnswerPayload,
  createAnswerState,
  isReleaseEventProfileUnchanged,
  normalizeReleaseEventOptions,
  RELEASE_EVENT_STAGE as STAGE,
  RELEASE_EVENT_VIEW_TRANSITION as TRANSITION,
  resolveReleaseEventViewStage,
  sameAnswers,
  trimmed,
  validateRequiredAnswers,
  type AnswerState,
  type Profile,
  type Transition,
} from './flow'
import type { TicketPicture } from './useTicketPicture'

/** Fails with this page's own words, unless the app as a whole has answered already, or only a login helps. */
const saying = (words: string) => (error: unknown) => {
  throw error instanceof RequestError && (error.handled || error.asksForLogin) ? error : new RequestError(words)
}
/** The same where a refusal's words are better. */
const refusedOr = (words: string) => (error: unknown) => saying((isRefusal(error) && error.words) || words)(error)

export function useReleaseEvent(picture: TicketPicture) {
  const page = usePage()
  const options = normalizeReleaseEventOptions(page.query)
  const entry = shallowRef<ReleaseEventEntry>()
  const stage = ref<number>(STAGE.QUESTIONNAIRE)
  const about = `releaseEvent:${options.eventId}`
  const answers = useDraft<AnswerState>(
    () => `${about}:answers`,
    () => ({}),
  )
  const profile = useDraft(
    () => `${about}:profile`,
    () => ({ displayName: '', avatarUrl: '' }),
  )

  function apply(record: ReleaseEventEntry, transition: Transition) {
    entry.value = record
    answers.meet(createAnswerState(record.questions, record.answers))
    profile.meet(trimmed(record))
    stage.value = resolveReleaseEventViewStage(record, transition)
    if (stage.value === STAGE.TICKET) void picture.make()
    void nextTick(() => scrollPageTo(page, 0, false))
  }

  const loadEntry = async () => required(await getReleaseEventEntry(options))
  const hasLink = Boolean(options.eventId && options.shareCode)
  const entrance = useRecord(
    async () => {
      if (!hasLink) throw new RequestError('活动链接缺少必要参数，请联系助教重新获取')
      needLogin()
      return loadEntry().catch(refusedOr('活动加载失败，请稍后重试'))
    },
    { now: false },
  )
  watch(entrance.data, (record) => record && apply(record, TRANSITION.ENTER))

  function start() {
    entrance.forget()
    void entrance.reload()
  }
  onLoad(start)

  const answer = useHandIn<AnswerState, ReleaseEventEntry>({
    single: true,
    async send(chosen, signal) {
      const answersJson = JSON.stringify(buildAnswerPayload(entry.value?.questions, chosen))
      return required(await submitReleaseEventQuestionnaire({ ...options, answersJson }, { signal }))
    },
    async arrived(chosen) {
      const { questions, answers: stored } = await loadEntry()
      return sameAnswers(questions, chosen, createAnswerState(questions, stored))
    },
    async done(chosen, record) {
      answers.taken('saved', chosen)
      apply(record ?? (await loadEntry()), TRANSITION.QUESTIONNAIRE_SUBMITTED)
    },
  })
  function submit() {
    const open = validateRequiredAnswers(entry.value?.questions, answers.value.value)
    return open ? toast(`请完成：${open}`) : answer(answers.value.value)
  }

  const upload = useAction(async (file: { path: string }) => {
    const { data } = await uploadAliOss(file, true, 'release-event-avatar').catch(saying('头像上传失败，请重试'))
    profile.value.value.avatarUrl = data
  })
  // Not locked as a whole: some pickers never answer when they are left without a choice.
  const ask = useAction(() => askSource())
  async function choosePortrait() {
    const source = await ask()
    const file = source && (await pickPhoto(source))
    if (file) await upload(file)
  }

  const saveProfile = useHandIn<Profile, ReleaseEventEntry | undefined>({
    single: true,
    /** Answers the record where nothing was left to save. */
    async send(edited, signal) {
      // The one on the page may be older than the ticket: its answer got lost, or the reload behind it failed.
      const record = await loadEntry().catch(saying('入场券加载失败，请重试'))
      if (isReleaseEventProfileUnchanged(record, edited)) return record
      const save = record.ticketNo ? remakeReleaseEventTicket : issueReleaseEventTicket
      await save({ ...options, ...edited }, { signal })
      return undefined
    },
    arrived: async (edited) => isReleaseEventProfileUnchanged(await loadEntry(), edited),
    async done(edited, record) {
      profile.taken('saved', trimmed(edited))
      const notLoaded = saying('入场券资料已保存，但入场券加载失败，请重试')
      apply(record ?? (await loadEntry().catch(notLoaded)), TRANSITION.TICKET_READY)
    },
  })
  function makeTicket() {
    const edited = trimmed(profile.value.value)
    if (picture.generating.value) return undefined
    if (!edited.avatarUrl) return toast('请上传头像')
    return edited.displayName ? saveProfile(edited) : toast('请输入姓名')
  }

  return {
    entry,
    failed: entrance.failed,
    stage,
    answers: answers.value,
    profile: profile.value,
    start,
    submit,
    answering: answer.running,
    choosePortrait,
    makeTicket,
    saving: saveProfile.running,
  }
}
