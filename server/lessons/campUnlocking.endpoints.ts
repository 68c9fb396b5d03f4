/**
 * The endpoints with which users unlock the lessons of a training camp. Users study one lesson after the other, pass
 * quizzes, and invite friends before a new stage.
 */

import { CAMP_ERROR, UNLOCK_REQUIREMENT } from '../../src/apis/records/camps'
import { defineEndpoints, throwRejection, throwRejectionWithCode, type Call } from '../core/endpoints'
import { getPerson } from '../database/circle/people'
import { requireOpenCamp, requirePublishedLesson } from '../database/lessons/campAccess'
import { getCampProgress, getHelperIds, getUnlockRequirement } from '../database/lessons/campProgress'
import { findStage } from '../database/lessons/camps'

/**
 * Rejects a request by an app whose list is outdated: the stage was removed, or the lesson has moved to another one.
 */
const rejectChangedStage = () => throwRejectionWithCode(CAMP_ERROR.STAGE_CHANGED, '课程安排有调整')

/**
 * Returns the quiz of the requested lesson. Rejects the request if there is none, or if the user has to do something
 * else first, such as studying the previous lesson.
 */
function requireAvailableQuiz(call: Call) {
  const { userId } = call.requireUser()
  const lesson = requirePublishedLesson(call.fields.courseId)
  const requirement = getUnlockRequirement(getCampProgress(call.db, userId), lesson)
  // If the lesson is unlocked already, the user may repeat its quiz.
  const canTakeQuiz = requirement === UNLOCK_REQUIREMENT.QUIZ || requirement === UNLOCK_REQUIREMENT.NONE
  if (!canTakeQuiz) throwRejection('请按顺序解锁课程')
  const { id, cover, quiz } = lesson
  if (!quiz) throwRejection('这节课没有小测验')
  return { lessonId: id, cover, quiz }
}

export default defineEndpoints({
  /** Returns what the user has to do before they can open a lesson. */
  judgeZarvicTrainingClickCourse: ({ db, fields, requireUser }) => {
    const { userId } = requireUser()
    const lesson = requirePublishedLesson(fields.courseId)
    if (lesson.stage.id !== Number(fields.stageId)) rejectChangedStage()
    return { value: getUnlockRequirement(getCampProgress(db, userId), lesson) }
  },

  /** Returns how many friends still have to help the user to unlock a stage, and who has already helped. */
  getZarvicTrainingShareStageInfo: ({ db, fields, requireUser }) => {
    const { userId } = requireUser()
    const stage = findStage(requireOpenCamp(fields.trainingId), fields.stageId) ?? rejectChangedStage()
    const helperIds = getHelperIds(getCampProgress(db, userId), stage)
    return {
      totalShareCount: stage.requiredFriendCount,
      surplusShareCount: stage.requiredFriendCount - helperIds.length, // How many friends still have to help.
      headImgList: helperIds.map((friendId) => getPerson(db, friendId).headImgUrl),
    }
  },

  /** Returns the quiz that unlocks a lesson. */
  unlockQuestion: (call) => {
    const { cover, quiz } = requireAvailableQuiz(call)
    return {
      mainImgUrl: cover,
      problemList: quiz.map(({ question, answers, rightAnswer }, index) => ({
        problemId: index + 1,
        name: question,
        answers: answers.map((title) => ({ title })),
        rightAnswers: rightAnswer, // A single letter, such as "B".
      })),
    }
  },

  /** Unlocks a lesson. The app has checked the answers itself, and only reports that the user has passed the quiz. */
  zarvicSubmitAnswer: (call) => {
    const { lessonId } = requireAvailableQuiz(call)
    getCampProgress(call.db, call.requireUser().userId).lessonIdsWithPassedQuiz.add(lessonId)
  },
})
