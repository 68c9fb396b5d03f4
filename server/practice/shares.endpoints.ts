/**
 * The endpoints for the texts in which students write about what they learn in a practical class. The API calls such a
 * text a share (分享).
 */

import { defineEndpoints, throwRejection } from '../core/endpoints'
import { HOUR, sendAsMilliseconds } from '../core/time'
import { getPerson } from '../database/circle/people'
import { findActivity, findClass, findStudent, findStudentByUser } from '../database/practice/activities'
import { getClassShares, TOPIC_QUESTIONS } from './shares'

export default defineEndpoints({
  /** The user's own shares. */
  getPracticeShareList: ({ db, requireUser }) => {
    const { userId } = requireUser()
    // A user is another student in each activity, so they can have several shares.
    const ownShares = getClassShares(db).filter(({ studentId }) => findStudent(db, studentId)?.userId === userId)
    return {
      practiceShareList: ownShares.map(({ studentId, activityId, title, createdAt }) => ({
        shareTitle: title,
        practiceStage: findActivity(db, activityId)?.name,
        transactionTime: sendAsMilliseconds(createdAt), // Unlike all other times of shares.
        studentId,
        activiteId: activityId, // The API misspells this name.
      })),
    }
  },

  /** A share and the comments on it, which all students of the same activity can read. */
  getShareDetailData: ({ db, requireUser, fields }) => {
    // Each student writes at most one share, so the app requests it by the student.
    const author = findStudent(db, fields.studentId)
    const share = getClassShares(db).find(({ studentId }) => studentId === author?.id)
    if (!author || !share) return throwRejection('分享不存在')
    if (!findStudentByUser(db, author.activityId, requireUser().userId)) throwRejection('您还不是本期学员')
    // Only the coach comments on shares. All students who have written one are in a class, which has a coach.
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
