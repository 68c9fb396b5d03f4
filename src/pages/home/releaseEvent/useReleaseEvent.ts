import { nextTick, reactive, ref, shallowRef, watch } from 'vue'
import { isRefusal, RequestError, required } from '@/apis/http'
import type { ReleaseEventEntry } from '@/apis/records/campaigns'
import {
  getReleaseEventEntry,
  issueReleaseEventTicket,
  remakeReleaseEventTicket,
  submitReleaseEventQuestionnaire,
} from '@/apis/releaseEvent'
import { askSource } from '@/components/form/media/mediaSource'
import { pickingFailed } from '@/components/form/media/picked'
import { useAction, useRecord } from '@/habits'
import { onLoad, scrollPageTo, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { pickImages } from '@/platform/mediaPicker'
import { uploadAliOss } from '@/services/uploads'
import { passLogin } from '@/store/gate'
import { isLoggedIn } from '@/store/session'
import {
  buildAnswerPayload,
  createAnswerState,
  isReleaseEventProfileUnchanged,
  normalizeReleaseEventOptions,
  RELEASE_EVENT_STAGE as STAGE,
  RELEASE_EVENT_VIEW_TRANSITION as TRANSITION,
  resolveReleaseEventViewStage,
  trimmed,
  validateRequiredAnswers,
  type AnswerState,
  type Transition,
} from './flow'
import type { TicketPicture } from './useTicketPicture'

/** Fails with this page's own words, unless the app as a whole has answered already. */
const saying = (words: string) => (error: unknown) => {
  throw error instanceof RequestError && error.handled ? error : new RequestError(words)
}
/** The same where a refusal's words are better. */
const refusedOr = (words: string) => (error: unknown) => saying((isRefusal(error) && error.words) || words)(error)

export function useReleaseEvent(picture: TicketPicture) {
  const page = usePage()
  const options = normalizeReleaseEventOptions(page.query)
  const entry = shallowRef<ReleaseEventEntry>()
  const stage = ref<number>(STAGE.QUESTIONNAIRE)
  const answers = ref<AnswerState>({})
  const profile = reactive({ displayName: '', avatarUrl: '' })

  function apply(record: ReleaseEventEntry, transition: Transition) {
    entry.value = record
    answers.value = createAnswerState(record.questions, record.answers)
    Object.assign(profile, trimmed(record))
    stage.value = resolveReleaseEventViewStage(record, transition)
    if (stage.value === STAGE.TICKET) void picture.make()
    void nextTick(() => scrollPageTo(page, 0, false))
  }

  const loadEntry = async () => required(await getReleaseEventEntry(options))
  const hasLink = Boolean(options.eventId && options.shareCode)
  const entrance = useRecord(
    async () => {
      if (!hasLink) throw new RequestError('活动链接缺少必要参数，请联系助教重新获取')
      if (!isLoggedIn()) throw new RequestError('请先登录')
      return loadEntry().catch(refusedOr('活动加载失败，请稍后重试'))
    },
    { now: false },
  )
  watch(entrance.data, (record) => record && apply(record, TRANSITION.ENTER))

  function start() {
    if (hasLink) passLogin()
    entrance.forget()
    void entrance.reload()
  }
  onLoad(start)

  const submit = useAction(async () => {
    const questions = entry.value?.questions
    const open = validateRequiredAnswers(questions, answers.value)
    if (open) return toast(`请完成：${open}`)
    const answersJson = JSON.stringify(buildAnswerPayload(questions, answers.value))
    apply(
      required(await submitReleaseEventQuestionnaire({ ...options, answersJson })),
      TRANSITION.QUESTIONNAIRE_SUBMITTED,
    )
  })

  const upload = useAction(async (file: { path: string }) => {
    const { data } = await uploadAliOss(file, true, 'release-event-avatar').catch(saying('头像上传失败，请重试'))
    profile.avatarUrl = data
  })
  // Not locked as a whole: some pickers never answer when they are left without a choice.
  const ask = useAction(() => askSource())
  async function choosePortrait() {
    const source = await ask()
    const files = source && (await pickImages({ count: 1, source }).catch(pickingFailed))
    if (files?.length) await upload(files[0])
  }

  const makeTicket = useAction(async () => {
    if (picture.generating.value) return
    const edited = trimmed(profile)
    if (!edited.avatarUrl) return toast('请上传头像')
    if (!edited.displayName) return toast('请输入姓名')
    const saves = !isReleaseEventProfileUnchanged(entry.value, edited)
    const save = entry.value?.ticketNo ? remakeReleaseEventTicket : issueReleaseEventTicket
    if (saves) await save({ ...options, ...edited }).catch(refusedOr('入场券资料保存失败，请稍后重试'))
    const notLoaded = saves ? '入场券资料已保存，但入场券加载失败，请重试' : '入场券加载失败，请重试'
    apply(await loadEntry().catch(saying(notLoaded)), TRANSITION.TICKET_READY)
  })

  return { entry, failed: entrance.failed, stage, answers, profile, start, submit, choosePortrait, makeTicket }
}
