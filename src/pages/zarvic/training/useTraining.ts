import { ref, watch } from 'vue'
import { getZarvicLearningOverview, getZarvicTraining, submitZarvicTraining } from '@/apis/practice'
import { ACCESS_DENIED, refusalWords, ZarvicError } from '@/features/programme/errors'
import { backFromZarvic, leadsToLogin } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { idOf } from '@/features/programme/values'
import { useDraft, useHandIn, useLater } from '@/habits'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { sameWords } from '@/utils/text'
import { QUESTIONS, storedAnswersOf, type Answers } from './scene'

const CLOSED = ['ZV_CONTENT_LOCKED', 'ZV_CONTENT_INVALID']

export function useTraining(query: Query) {
  const scope = {
    activityId: idOf(query.activityId),
    studentId: idOf(query.studentId),
    contentId: idOf(query.contentId),
  }
  const about = `reframe:${scope.activityId}:${scope.contentId}`
  const draft = useDraft<Answers>(
    () => about,
    () => ({ otherPossibilities: '', newExpression: '' }),
  )
  const answers = draft.value
  const submitted = ref(false)
  const later = useLater()

  /** A shared link names no student: whoever opens it works on answers of their own. */
  async function ownStudentId() {
    const overview = await getZarvicLearningOverview({ activityId: scope.activityId })
    const studentId = Number(overview?.activityId) === scope.activityId && idOf(overview?.studentId)
    if (!studentId) throw new ZarvicError(ACCESS_DENIED)
    return studentId
  }

  const FAILED = '训练内容暂时无法打开'
  const {
    data: scene,
    panel,
    act,
  } = useProgrammePage({
    scope: scope.activityId && scope.contentId ? scope : null,
    async load() {
      scope.studentId = idOf(query.studentId) || (await ownStudentId())
      const found = await getZarvicTraining(scope)
      if (found?.contentId !== scope.contentId || !(found.firstReactionText || Array.isArray(found.firstReactions)))
        throw new ZarvicError('ZV_TRAINING_RESPONSE_INVALID')
      return { ...found, stored: storedAnswersOf(found) }
    },
    entry: { title: FAILED, description: '请从学习页重新进入' },
    guest: { title: '登录后继续训练', description: '登录后将返回当前训练' },
    explain: (code) =>
      CLOSED.includes(code) && {
        state: 'forbidden',
        title: '训练暂不可进入',
        description: '训练尚未开放，或入口已更新',
      },
    forbidden: { title: '当前期次暂不可进入', description: '您当前没有这个期次的有效学员身份。' },
    error: { title: FAILED },
    leave: backFromZarvic,
    onReturn: 'refresh',
  })
  watch(scene, (found) => found && draft.meet(found.stored))

  const handIn = useHandIn({
    single: true,
    send: (given: Answers, signal) =>
      submitZarvicTraining({ ...scope, answersJson: JSON.stringify(given) }, { signal }),
    async arrived(given) {
      const stored = storedAnswersOf((await getZarvicTraining(scope)) ?? {})
      return QUESTIONS.every(({ key }) => sameWords(stored[key], given[key]))
    },
    refused: (refusal) => leadsToLogin(refusal) || toast(refusalWords(refusal, '提交失败，请稍后重试。')),
    done() {
      draft.taken('saved', answers.value)
      submitted.value = true
      toast('训练结果已保存')
      later(800, backFromZarvic)
    },
  })

  async function submit() {
    const { otherPossibilities, newExpression } = answers.value
    const given = { otherPossibilities: otherPossibilities.trim(), newExpression: newExpression.trim() }
    const blank = QUESTIONS.find(({ key }) => !given[key])
    if (blank) toast(`请手动填写“${blank.title}”`)
    else await handIn(given)
  }

  return { scene, panel, act, draft, answers, submitted, running: handIn.running, submit }
}
