import { getPerson } from '../database/circle/people'
import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { HOUR, inMilliseconds } from '../core/time'
import { findClass, findActivity, findStudent, findStudentByUser } from '../database/practice/runs'
import { classShares, TOPIC_QUESTIONS } from './shares'

export default defineEndpoints({
  getPracticeShareList: ({ db, requireUser }) => ({
    practiceShareList: classShares(db).flatMap(({ studentId, title, time }) => {
      const { userId, activityId } = findStudent(db, studentId)!
      if (userId !== requireUser().userId) return []
      const practiceStage = findActivity(db, activityId)?.name
      return [
        { shareTitle: title, practiceStage, transactionTime: inMilliseconds(time), studentId, activiteId: activityId },
      ]
    }),
  }),

  getShareDetailData: ({ db, requireUser, fields }) => {
    const studentId = Number(fields.studentId)
    const share = classShares(db).find((one) => one.studentId === studentId) ?? rejectRequest('分享不存在')
    const author = findStudent(db, share.studentId)!
    if (!findStudentByUser(db, author.activityId, requireUser().userId)) rejectRequest('您还不是本期学员')
    const coach = getPerson(db, findClass(db, author)!.teacherId)
    return {
      shareTitle: share.title,
      shareContent: share.text,
      studentName: author.name,
      studentImg: author.avatar,
      createTime: share.time,
      topicList: TOPIC_QUESTIONS.map((question, index) => ({ question, answer: share.topic[index] })),
      commentList: share.comments.map((content) => ({
        teacherName: coach.nickName,
        teacherImg: coach.headImgUrl,
        content,
        createTime: share.time + HOUR,
      })),
    }
  },
})
