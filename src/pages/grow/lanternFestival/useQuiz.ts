import { computed, reactive, ref, shallowRef } from 'vue'
import { isRejection, requireData, getUnshownMessage } from '@/apis/http'
import { TOPIC_STATUS } from '@/apis/records/campaigns'
import { getAnswerTicket, getAnswerTopicList, saveTopicStatus } from '@/apis/study'
import { takeQuizShare } from '@/features/campaigns/lantern'
import { requestTicket } from '@/features/campaigns/ticket'
import { leaveRejectedCampaign } from '@/features/campaigns/useCampaign'
import { useAction, usePageTimeout, useRequest } from '@/composables'
import { onShow, scrollPageTo, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { wait } from '@/utils/wait'
import type { DialogName } from './dialogs'

const OPTION_LETTERS = 'ABCD'
const TOAST_MS = 600

/**
 * The quiz of the lantern festival. The app itself checks the answers, and tells the server the result. If the user has
 * already answered everything correctly, the page only shows the right answers.
 */
export function useQuiz(activityId: string) {
  const page = usePage()
  const runLater = usePageTimeout()
  const isReview = Number(page.query.topicStatus) === TOPIC_STATUS.ALL_RIGHT

  const topicsRequest = useRequest(async () => {
    const response = requireData(await getAnswerTopicList({ activityId }))
    return response.topicPojoList ?? []
  })
  leaveRejectedCampaign(topicsRequest, 1000)

  const topicIndex = ref(0)
  const topic = computed(() => topicsRequest.data.value?.[topicIndex.value])
  const isLastTopic = computed(() => topicIndex.value + 1 === topicsRequest.data.value?.length)

  /** The index of the option that the user has selected. */
  const selectedOption = shallowRef<number>()
  const getRightOption = () =>
    topic.value?.answerTopicAnswerPojoList?.findIndex(({ itemType }) => itemType === topic.value?.rightAnswers)
  const shownOption = computed(() => (isReview ? getRightOption() : selectedOption.value))

  /** The wrong options that the user has tried. They can't be selected again. */
  const wrongOptions = reactive(new Set<string>())
  const getOptionKey = (option: number) => `${topicIndex.value} ${option}`
  const isKnownWrong = (option: number) => wrongOptions.has(getOptionKey(option))

  /** `name` stays after the dialog was closed, because the dialog is still visible while it fades out. */
  const dialog = reactive({ name: 'rules' as DialogName, isOpen: !isReview })
  function openDialog(name: DialogName) {
    dialog.name = name
    dialog.isOpen = true
  }

  const newTicketCode = ref('')
  let status: number = TOPIC_STATUS.UNTRIED

  async function saveStatus(newStatus: number) {
    status = newStatus
    try {
      await saveTopicStatus({ activityId, status })
    } catch (error) {
      if (isRejection(error)) {
        runLater(1500, goBackOrHome)
      } else if (newStatus === TOPIC_STATUS.ALL_RIGHT) {
        // The server doesn't know yet that everything is correct. So `interceptLeaving` warns the user again.
        status = TOPIC_STATUS.UNTRIED
      }
      throw error
    }
  }

  function changeTopic(step: number) {
    topicIndex.value += step
    selectedOption.value = undefined
    scrollPageTo(page, 0, false)
  }

  const checkAnswer = useAction(async () => {
    const option = selectedOption.value
    if (option === undefined) return
    const isRight = OPTION_LETTERS[option] === topic.value?.rightAnswers
    if (!isRight) {
      handleWrongAnswer(option)
    } else if (isLastTopic.value) {
      await saveStatus(TOPIC_STATUS.ALL_RIGHT)
      newTicketCode.value = await requestTicket(getAnswerTicket, activityId)
    } else {
      toast('恭喜你，本题作答正确！')
      await wait(TOAST_MS)
      changeTopic(1)
    }
  })

  function handleWrongAnswer(option: number) {
    wrongOptions.add(getOptionKey(option))
    selectedOption.value = undefined
    openDialog('wrong')
    scrollPageTo(page, 0, false)
    // The user doesn't have to wait for this before the next attempt.
    saveStatus(TOPIC_STATUS.WRONG).catch((error) => toast(getUnshownMessage(error)))
  }

  function submitLastAnswer() {
    runLater(700, () => scrollPageTo(page, 0, false))
    return checkAnswer()
  }

  function selectOption(option: number) {
    const canSelect = !isReview && !isKnownWrong(option) && !checkAnswer.isRunning.value
    if (canSelect) selectedOption.value = option
  }

  onShow(() => {
    // After a wrong answer, the user has to share the quiz for another attempt.
    if (!takeQuizShare()) return
    dialog.isOpen = false
    selectedOption.value = undefined
  })

  /**
   * Asks whether the user wants to lose the answers that they have given so far. Returns false if the page can simply close.
   */
  function interceptLeaving(): boolean {
    // The question would replace the dialog about the wrong answer, and so give the user another attempt without sharing.
    const isWrongDialogOpen = dialog.isOpen && status === TOPIC_STATUS.WRONG
    const hasNothingToLose = isReview || status === TOPIC_STATUS.ALL_RIGHT || !topic.value
    if (isWrongDialogOpen || hasNothingToLose) return false
    openDialog('leave')
    return true
  }

  return {
    isReview,
    topicsRequest,
    topicIndex,
    topic,
    isLastTopic,
    shownOption,
    isKnownWrong,
    dialog,
    openDialog,
    newTicketCode,
    selectOption,
    changeTopic,
    checkAnswer,
    submitLastAnswer,
    interceptLeaving,
  }
}
