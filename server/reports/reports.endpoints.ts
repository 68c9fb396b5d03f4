import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { finishLesson, reports, studyToday } from '../database/reports/reports'

/** What the app reports by the way. A guest's report is taken without a word: nobody is sent to the login for it. */

export default defineEndpoints({
  studyDuration: ({ db, fields, user }) => {
    const seconds = Number(fields.duration)
    const { studied } = reports(db)
    if (!(seconds >= 0 && seconds < 86_400)) rejectRequest('学习时长有误')
    if (!user) return
    studied.set(user.userId, (studied.get(user.userId) ?? 0) + seconds)
    studyToday(db, user.userId)
  },

  completeLesson: ({ db, user, fields: { pkId, type } }) => {
    if (!pkId || !type) rejectRequest('学习内容不存在')
    // A course that was read is reported as an article, and counts once with its sound.
    if (user) finishLesson(db, user.userId, `${type === 'article' ? 'course' : type} ${pkId}`)
  },

  countCampShare: ({ db, fields }) => {
    const { trainingId } = fields
    const { campShares } = reports(db)
    if (!trainingId) rejectRequest('训练营不存在')
    campShares.set(trainingId, (campShares.get(trainingId) ?? 0) + 1)
  },
})
