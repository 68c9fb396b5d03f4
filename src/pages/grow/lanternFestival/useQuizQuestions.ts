import { computed, reactive, ref, shallowRef } from 'vue'
import { getAnswerTopicList } from '@/apis/campaigns'
import { requireData } from '@/apis/http'
import { useRequest } from '@/composables'
import { useLeaveWhenRejected } from '@/features/campaigns/useCampaign'
import { scrollPageTo, usePage } from '@/navigation'
import { toList } from '@/utils/lists'

/** The letters by which the server names the options, in their order. */
const OPTION_LETTERS = 'ABCD'

/** How long the user can read why the server has rejected the request, before the page closes. */
const LEAVE_DELAY_MS = 1000

/**
 * The questions of the quiz, one of which is on screen, and the option that the user has selected. In a review, the
 * user looks at the quiz again after answering everything correctly, and the right option is always selected.
 */
export function useQuizQuestions(activityId: string, isReview: boolean) {
  const page = usePage()
  const questionsRequest = useRequest(async () => {
    const response = requireData(await getAnswerTopicList({ activityId }))
    return toList(response.topicPojoList)
  })
  useLeaveWhenRejected(questionsRequest, LEAVE_DELAY_MS)

  const questionIndex = ref(0)
  const question = computed(() => questionsRequest.data.value?.[questionIndex.value])
  const isLastQuestion = computed(() => questionIndex.value + 1 === questionsRequest.data.value?.length)

  // Options are given by their index in the question's list.

  const optionSelectedByUser = shallowRef<number>()
  const rightOption = computed(() => {
    const rightLetter = question.value?.rightAnswers
    return rightLetter ? OPTION_LETTERS.indexOf(rightLetter) : undefined
  })
  const selectedOption = computed(() => (isReview ? rightOption.value : optionSelectedByUser.value))
  const isRightOption = (option: number) => option === rightOption.value

  function selectOption(option: number | undefined) {
    optionSelectedByUser.value = option
  }

  /** The wrong options that the user has tried, by the index of the question. */
  const wrongOptionsByQuestion = reactive(new Map<number, number[]>())
  const wasTriedAndWrong = (option: number) =>
    wrongOptionsByQuestion.get(questionIndex.value)?.includes(option) ?? false

  /** Clears the selection. The user can't select this option again. */
  function markWrong(option: number) {
    const earlierOptions = wrongOptionsByQuestion.get(questionIndex.value) ?? []
    wrongOptionsByQuestion.set(questionIndex.value, [...earlierOptions, option])
    selectOption(undefined)
  }

  function jumpToPageTop() {
    const isSmooth = false
    scrollPageTo(page, 0, isSmooth)
  }
  function changeQuestion(step: 1 | -1) {
    questionIndex.value += step
    selectOption(undefined)
    jumpToPageTop()
  }

  return {
    questionsRequest,
    questionIndex,
    question,
    isLastQuestion,
    showPreviousQuestion: () => changeQuestion(-1),
    showNextQuestion: () => changeQuestion(1),
    jumpToPageTop,
    selectedOption,
    selectOption,
    isRightOption,
    wasTriedAndWrong,
    markWrong,
  }
}
