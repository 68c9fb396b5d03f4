import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { HOUR, inMilliseconds } from '../core/time'
import { getPerson } from '../database/circle/people'
import { findActivity, findClass, findStudent, findStudentByUser } from '../database/practice/activities'
import { getClassShares, TOPIC_QUESTIONS } from './shares'

/** The texts that students have written about their practical class. */
export default defineEndpoints({
  getPracticeShareList: ({ db, requireUser }) => {
    const { userId } = requireUser()
    const ownShares = getClassShares(db).filter(({ studentId }) => findStudent(db, studentId)?.userId === userId)
    return {
      practiceShareList: ownShares.map(({ studentId, title, createdAt }) => {
        const { activityId } = findStudent(db, studentId)!
        return {
          shareTitle: title,
          practiceStage: findActivity(db, activityId)?.name,
          transactionTime: inMilliseconds(createdAt),
          studentId,
          activiteId: activityId,
        }
      }),
    }
  },

  getShareDetailData: ({ db, requireUser, fields }) => {
    const authorId = Number(fields.studentId)
    const share = getClassShares(db).find(({ studentId }) => studentId === authorId) ?? rejectRequest('分享不存在')
    const author = findStudent(db, authorId)!
    if (!findStudentByUser(db, author.activityId, requireUser().userId)) rejectRequest('您还不是本期学员')
    const coach = getPerson(db, findClass(db, author)!.coachUserId)
    return {
      shareTitle: share.title,
      shareContent: share.text,
      studentName: author.name,
      studentImg: author.avatar,
      createTime: share.createdAt,
      topicList: TOPIC_QUESTIONS.map((question, index) => ({ question, answer: share.topicAnswers[index] })),
      commentList: share.comments.map((content) => ({
        teacherName: coach.nickName,
        teacherImg: coach.headImgUrl,
        content,
        createTime: share.createdAt + HOUR,
      })),
    }
  },
})
