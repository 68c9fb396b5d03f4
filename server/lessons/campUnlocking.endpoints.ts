import { CAMP_ERROR, UNLOCK_REQUIREMENT } from '../../src/apis/records/camps'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call } from '../core/endpoints'
import { getPerson } from '../database/circle/people'
import { getCampProgress, getHelpers, getUnlockVerdict } from '../database/lessons/campProgress'
import { findStage } from '../database/lessons/camps'
import { requireOpenCamp, requirePublishedLesson } from './campAccess'

/**
 * How users unlock the lessons of a training camp: they study one lesson after the other, pass quizzes, and invite
 * friends before a new stage.
 */

const rejectChangedStage = () => rejectWithCode(CAMP_ERROR.STAGE_CHANGED, '课程安排有调整')

/**
 * Returns the requested lesson, which has a quiz. Rejects the request unless the user can unlock the lesson with this
 * quiz now, or has already unlocked it.
 */
function requireLessonWithQuiz(call: Call) {
  const { userId } = call.requireUser()
  const lesson = requirePublishedLesson(call.fields.courseId)
  const verdict = getUnlockVerdict(getCampProgress(call.db, userId), lesson)
  if (verdict !== UNLOCK_REQUIREMENT.QUIZ && verdict !== UNLOCK_REQUIREMENT.NONE) rejectRequest('请按顺序解锁课程')
  const { quiz } = lesson
  if (!quiz) rejectRequest('这节课没有小测验')
  return { ...lesson, quiz }
}

export default defineEndpoints({
  /** Whether the user can open a lesson, or what they have to do first. */
  judgeZarvicTrainingClickCourse: ({ db, fields, requireUser }) => {
    const { userId } = requireUser()
    const lesson = requirePublishedLesson(fields.courseId)
    if (lesson.stage.id !== Number(fields.stageId)) rejectChangedStage()
    return { value: getUnlockVerdict(getCampProgress(db, userId), lesson) }
  },

  /** How many friends still have to help the user to unlock a stage. */
  getZarvicTrainingShareStageInfo: ({ db, fields, requireUser }) => {
    const { userId } = requireUser()
    const stage = findStage(requireOpenCamp(fields.trainingId), fields.stageId) ?? rejectChangedStage()
    const helpers = getHelpers(getCampProgress(db, userId), stage)
    return {
      totalShareCount: stage.requiredFriends,
      surplusShareCount: stage.requiredFriends - helpers.length,
      headImgList: helpers.map((friendId) => getPerson(db, friendId).headImgUrl),
    }
  },

  /** The quiz that unlocks a lesson. */
  unlockQuestion: (call) => {
    const { cover, quiz } = requireLessonWithQuiz(call)
    return {
      mainImgUrl: cover,
      problemList: quiz.map(({ question, answers, rightAnswer }, i) => ({
        problemId: i + 1,
        name: question,
        answers: answers.map((title) => ({ title })),
        rightAnswers: rightAnswer,
      })),
    }
  },

  // The app has checked the answers itself, and only reports that the user has passed the quiz.
  zarvicSubmitAnswer: (call) => {
    const { id } = requireLessonWithQuiz(call)
    getCampProgress(call.db, call.requireUser().userId).passedQuizLessonIds.add(id)
  },
})
