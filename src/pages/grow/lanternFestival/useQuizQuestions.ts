import { computed, reactive, ref, shallowRef } from 'vue'
import { getAnswerTopicList } from '@/apis/campaigns'
import { requireData } from '@/apis/http'
import { useRequest } from '@/composables'
import { useLeaveWhenRejected } from '@/features/campaigns/useCampaign'
import { scrollPageTo, usePage } from '@/navigation'

/** The letters by which the server names the options, in their order. */
const OPTION_LETTERS = 'ABCD'
/** How long the user can read why the server has rejected the request. */
const LEAVE_DELAY_MS = 1000

/**
 * The questions of the quiz, one of which is on screen, and the option that the user has selected. Options are given by
 * their index. In a review, the user looks at the quiz again after answering everything correctly, and the right option
 * is always selected.
 */
export function useQuizQuestions(activityId: string, isReview: boolean) {
  const page = usePage()
  const questionsRequest = useRequest(async () => {
    const response = requireData(await getAnswerTopicList({ activityId }))
    return response.topicPojoList ?? []
  })
  useLeaveWhenRejected(questionsRequest, LEAVE_DELAY_MS)

  const questionIndex = ref(0)
  const question = computed(() => questionsRequest.data.value?.[questionIndex.value])
  const isLastQuestion = computed(() => questionIndex.value + 1 === questionsRequest.data.value?.length)

  const options = computed(() => question.value?.answerTopicAnswerPojoList ?? [])

  const selectedByUser = shallowRef<number>()
  function selectOption(option: number | undefined) {
    selectedByUser.value = option
  }
  const rightOption = computed(() => {
    const rightLetter = question.value?.rightAnswers
    return rightLetter ? OPTION_LETTERS.indexOf(rightLetter) : undefined
  })
  const isRightOption = (option: number) => option === rightOption.value
  const selectedOption = computed(() => (isReview ? rightOption.value : selectedByUser.value))

  /** The wrong options that the user has tried, by the index of the question. */
  const wrongOptionsByQuestion = reactive(new Map<number, number[]>())
  const isKnownWrong = (option: number) => wrongOptionsByQuestion.get(questionIndex.value)?.includes(option) ?? false

  function markWrong(option: number) {
    const earlierOptions = wrongOptionsByQuestion.get(questionIndex.value) ?? []
    wrongOptionsByQuestion.set(questionIndex.value, [...earlierOptions, option])
    selectedByUser.value = undefined
  }

  function jumpToPageTop() {
    const isSmooth = false
    scrollPageTo(page, 0, isSmooth)
  }
  function changeQuestion(step: 1 | -1) {
    questionIndex.value += step
    selectedByUser.value = undefined
    jumpToPageTop()
  }

  return {
    questionsRequest,
    questionIndex,
    question,
    options,
    isLastQuestion,
    changeQuestion,
    jumpToPageTop,
    selectedOption,
    selectOption,
    isRightOption,
    isKnownWrong,
    markWrong,
  }
}
