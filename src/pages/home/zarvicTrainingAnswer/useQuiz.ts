import { computed, reactive, ref } from 'vue'
import { RequestError } from '@/apis/http'
import { CAMP_REFUSAL, type CampQuestion } from '@/apis/records/lessons'
import { unlockQuestion, zarvicSubmitAnswer } from '@/apis/study'
import { useCampExit } from '@/features/lessons/camps'
import { useAction, useRecord } from '@/habits'
import { replace, usePage } from '@/navigation'
import { openContent } from '@/services/content'
import { letterOf } from '@/utils/text'

const isRight = ({ rightAnswers }: CampQuestion, place: number) => rightAnswers?.toUpperCase() === letterOf(place)

/** The quiz that unlocks a lesson. It is graded on the phone; the server hears only of a pass. */
export function useQuiz() {
  const { id: courseId, trainingId = 0 } = usePage().query
  const leave = useCampExit()
  const record = useRecord(() => unlockQuestion({ courseId, trainingId }))
  const questions = computed(() => record.data.value?.problemList ?? [])

  /** By the question's place. A grade lasts until its answer is changed. */
  const answers = reactive(new Map<number, { place: number; grade?: 'right' | 'wrong' }>())
  const complete = computed(() => questions.value.length > 0 && answers.size === questions.value.length)
  const result = ref<'passed' | 'failed'>()
  /** The member has read of a failed try: grades get their signs from then on. */
  const signed = ref(false)

  const submit = useAction(async () => {
    if (!complete.value || result.value) return
    for (const [at, answer] of answers) answer.grade = isRight(questions.value[at], answer.place) ? 'right' : 'wrong'
    if ([...answers.values()].some(({ grade }) => grade === 'wrong')) {
      result.value = 'failed'
      return
    }
    try {
      await zarvicSubmitAnswer({ courseId, trainingId })
    } catch (error) {
      if (error instanceof RequestError && Object.values(CAMP_REFUSAL).some((code) => code === error.code)) leave()
      throw error
    }
    result.value = 'passed'
  })

  const confirm = useAction(async () => {
    if (result.value === 'passed') await openContent('campLesson', courseId, { trainingId }, replace)
    else signed.value = true
    result.value = undefined
  })

  function choose(question: number, place: number) {
    if (!submit.running.value) answers.set(question, { place })
  }

  return { record, questions, answers, complete, result, signed, choose, submit, confirm }
}
