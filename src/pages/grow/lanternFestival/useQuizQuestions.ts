import { computed, reactive, ref, shallowRef } from 'vue'
import { getAnswerTopicList } from '@/apis/campaigns'
import { requireData } from '@/apis/http'
import { useRequest } from '@/composables'
import { leaveRejectedCampaign } from '@/features/campaigns/useCampaign'
import { scrollPageTo, usePage } from '@/navigation'

const OPTION_LETTERS = 'ABCD'

/**
 * The questions of the quiz, one of which is on screen, and the option that the user has selected. Options are given by
 * their index. In a review, the right option is always selected.
 */
export function useQuizQuestions(activityId: string, isReview: boolean) {
  const page = usePage()
  const questionsRequest = useRequest(async () => {
    const response = requireData(await getAnswerTopicList({ activityId }))
    return response.topicPojoList ?? []
  })
  leaveRejectedCampaign(questionsRequest, 1000)

  const questionIndex = ref(0)
  const question = computed(() => questionsRequest.data.value?.[questionIndex.value])
  const isLastQuestion = computed(() => questionIndex.value + 1 === questionsRequest.data.value?.length)

  const jumpToPageTop = () => scrollPageTo(page, 0, false)

  const selectedByUser = shallowRef<number>()
  function changeQuestion(step: 1 | -1) {
    questionIndex.value += step
    selectedByUser.value = undefined
    jumpToPageTop()
  }

  const selectedOption = computed(() => (isReview ? findRightOption() : selectedByUser.value))

  function findRightOption(): number | undefined {
    const { answerTopicAnswerPojoList: options, rightAnswers } = question.value ?? {}
    return options?.findIndex(({ itemType }) => itemType === rightAnswers)
  }
  const isRightOption = (option: number) => OPTION_LETTERS[option] === question.value?.rightAnswers

  /** The wrong options that the user has tried, for each question. */
  const wrongOptions = reactive(new Map<number, number[]>())
  const isKnownWrong = (option: number) => wrongOptions.get(questionIndex.value)?.includes(option) ?? false

  function markWrong(option: number) {
    wrongOptions.set(questionIndex.value, [...(wrongOptions.get(questionIndex.value) ?? []), option])
    selectedByUser.value = undefined
  }
  function selectOption(option: number | undefined) {
    selectedByUser.value = option
  }

  return {
    questionsRequest,
    questionIndex,
    question,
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
