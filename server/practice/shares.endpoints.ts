/** The texts that students have written about their practical class. The API calls such a text a share. */

import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { HOUR, sendAsMilliseconds } from '../core/time'
import { getPerson } from '../database/circle/people'
import { findActivity, findClass, findStudent, findStudentByUser } from '../database/practice/activities'
import { getClassShares, TOPIC_QUESTIONS } from './shares'

export default defineEndpoints({
  /** The user's own texts. */
  getPracticeShareList: ({ db, requireUser }) => {
    const { userId } = requireUser()
    const ownShares = getClassShares(db)
      .map((share) => ({ ...share, author: findStudent(db, share.studentId)! }))
      .filter(({ author }) => author.userId === userId)
    return {
      practiceShareList: ownShares.map(({ author, title, createdAt }) => ({
        shareTitle: title,
        practiceStage: findActivity(db, author.activityId)?.name,
        transactionTime: sendAsMilliseconds(createdAt),
        studentId: author.id,
        activiteId: author.activityId, // The API misspells this name.
      })),
    }
  },

  /** A text and the comments on it, which all students of the same activity can read. */
  getShareDetailData: ({ db, requireUser, fields }) => {
    // Each student writes at most one text, so the app requests it by the student.
    const authorId = Number(fields.studentId)
    const share = getClassShares(db).find(({ studentId }) => studentId === authorId) ?? rejectRequest('分享不存在')
    const author = findStudent(db, authorId)!
    if (!findStudentByUser(db, author.activityId, requireUser().userId)) rejectRequest('您还不是本期学员')
    // Only the coach of the class comments on texts.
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
        createTime: share.createdAt + HOUR, // The seed data has no times for comments.
      })),
    }
  },
})
