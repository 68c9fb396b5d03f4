/**
 * The endpoints for what the app reports in the background. The server accepts reports of guests without storing them,
 * because a rejection would open the login page.
 */

import { defineEndpoints, throwRejection } from '../core/endpoints'
import { addStudyTime, recordFinishedItem } from '../database/reports/reports'

const DAY_IN_SECONDS = 24 * 3600

export default defineEndpoints({
  /** Adds to the time that the user has studied. */
  studyDuration: ({ db, fields, user }) => {
    const seconds = Number(fields.duration)
    const isValid = seconds >= 0 && seconds < DAY_IN_SECONDS
    if (!isValid) throwRejection('学习时长有误')
    if (user) addStudyTime(db, user.userId, seconds)
  },

  /** The user has finished a lesson. */
  completeLesson: ({ db, user, fields: { pkId, type } }) => {
    if (!pkId || !type) throwRejection('学习内容不存在')
    // A user can read a course or listen to it. The app reports the first as an article, but the course counts only
    // once.
    const kind = type === 'article' ? 'course' : type
    if (user) recordFinishedItem(db, user.userId, kind, pkId)
  },

  /** Only checks the report, because the mock server doesn't show how often a camp was shared. */
  countCampShare: ({ fields }) => {
    if (!fields.trainingId) throwRejection('训练营不存在')
  },
})
