import { family, refuse } from '../core/family'
import { finishLesson, reports, studyToday } from '../world/reports/reports'

/** What the app reports by the way. A guest's report is taken without a word: nobody is sent to the login for it. */

export default family({
  studyDuration: ({ world, fields, member }) => {
    const seconds = Number(fields.duration)
    const { studied } = reports(world)
    if (!(seconds >= 0 && seconds < 86_400)) refuse(1, '学习时长有误')
    if (!member) return
    studied.set(member.userId, (studied.get(member.userId) ?? 0) + seconds)
    studyToday(world, member.userId)
  },

  completeLesson: ({ world, member, fields: { pkId, type } }) => {
    if (!pkId || !type) refuse(1, '学习内容不存在')
    // A course that was read is reported as an article, and counts once with its sound.
    if (member) finishLesson(world, member.userId, `${type === 'article' ? 'course' : type} ${pkId}`)
  },

  countCampShare: ({ world, fields }) => {
    const { trainingId } = fields
    const { campShares } = reports(world)
    if (!trainingId) refuse(1, '训练营不存在')
    campShares.set(trainingId, (campShares.get(trainingId) ?? 0) + 1)
  },
})
