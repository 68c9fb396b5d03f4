import { computed, reactive, ref, shallowRef } from 'vue'
import { isRefusal, required, untold } from '@/apis/http'
import { TOPIC_STATUS } from '@/apis/records/campaigns'
import { getAnswerTicket, getAnswerTopicList, saveTopicStatus } from '@/apis/study'
import { takeQuizShare } from '@/features/campaigns/lantern'
import { claimTicket } from '@/features/campaigns/ticket'
import { leaveWhenRefused } from '@/features/campaigns/useCampaign'
import { useAction, useLater, useRecord } from '@/habits'
import { onShow, scrollPageTo, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goOn } from '@/services/wayOut'
import { wait } from '@/utils/wait'
import type { Prompt } from './prompts'

const LETTERS = 'ABCD'
const PRAISE_MS = 600

/** One visit of the quiz: answering it, or paging through the right answers afterwards. It is judged here. */
export function useQuiz(activityId: string) {
  const page = usePage()
  const later = useLater()
  const review = Number(page.query.topicStatus) === TOPIC_STATUS.ALL_RIGHT

  const topics = useRecord(async () => required(await getAnswerTopicList({ activityId })).topicPojoList ?? [])
  leaveWhenRefused(topics, 1000)

  const place = ref(0)
  const topic = computed(() => topics.data.value?.[place.value])
  const isLast = computed(() => place.value + 1 === topics.data.value?.length)
  const picked = shallowRef<number>()
  const chosen = computed(() =>
    review
      ? topic.value?.answerTopicAnswerPojoList?.findIndex(({ itemType }) => itemType === topic.value?.rightAnswers)
      : picked.value,
  )
  const struck = reactive(new Set<string>())
  const isStruck = (option: number) => struck.has(`${place.value} ${option}`)

  // Which one stays while the dialog fades.
  const prompt = reactive({ which: 'rules' as Prompt, shown: !review })
  const ask = (which: Prompt) => Object.assign(prompt, { which, shown: true })
  const code = ref('')
  let status: number = TOPIC_STATUS.UNTRIED

  async function save(now: number) {
    status = now
    try {
      await saveTopicStatus({ activityId, status })
    } catch (error) {
      if (isRefusal(error)) later(1500, goOn)
      // Right answers that never arrived would be lost by leaving, so the back key asks again.
      else if (now === TOPIC_STATUS.ALL_RIGHT) status = TOPIC_STATUS.UNTRIED
      throw error
    }
  }

  function turn(step: number) {
    place.value += step
    picked.value = undefined
    scrollPageTo(page, 0, false)
  }

  const judge = useAction(async () => {
    const option = picked.value
    if (option === undefined) return
    if (LETTERS[option] !== topic.value?.rightAnswers) {
      struck.add(`${place.value} ${option}`)
      picked.value = undefined
      ask('wrong')
      scrollPageTo(page, 0, false)
      // The next try doesn't wait for it.
      save(TOPIC_STATUS.WRONG).catch((error) => toast(untold(error)))
    } else if (isLast.value) {
      await save(TOPIC_STATUS.ALL_RIGHT)
      code.value = await claimTicket(getAnswerTicket, activityId)
    } else {
      toast('恭喜你，本题作答正确！')
      await wait(PRAISE_MS)
      turn(1)
    }
  })

  function submit() {
    later(700, () => scrollPageTo(page, 0, false))
    return judge()
  }

  function choose(option: number) {
    if (!review && !isStruck(option) && !judge.running.value) picked.value = option
  }

  onShow(() => {
    if (!takeQuizShare()) return
    prompt.shown = false
    picked.value = undefined
  })

  /** Asks before a try is thrown away. After a wrong answer it lets go: closing that dialog would be a free try. */
  function holdBack(): boolean {
    const lost = prompt.shown && status === TOPIC_STATUS.WRONG
    if (review || lost || status === TOPIC_STATUS.ALL_RIGHT || !topic.value) return false
    ask('leave')
    return true
  }

  return {
    review,
    topics,
    place,
    topic,
    isLast,
    chosen,
    prompt,
    code,
    isStruck,
    ask,
    choose,
    turn,
    judge,
    submit,
    holdBack,
  }
}
