import { personOf } from '../world/circle/people'
import { family, refuse } from '../core/family'
import { HOUR, inMs } from '../core/time'
import { classOf, runOf, studentById, studentIn } from '../world/practice/runs'
import { classShares, TOPIC_QUESTIONS } from './shares'

export default family({
  getPracticeShareList: ({ world, me }) => ({
    practiceShareList: classShares(world).flatMap(({ studentId, title, time }) => {
      const { userId, runId } = studentById(world, studentId)!
      if (userId !== me().userId) return []
      const practiceStage = runOf(world, runId)?.name
      return [{ shareTitle: title, practiceStage, transactionTime: inMs(time), studentId, activiteId: runId }]
    }),
  }),

  getShareDetailData: ({ world, me, fields }) => {
    const share =
      classShares(world).find((one) => one.studentId === Number(fields.studentId)) ?? refuse(1, '分享不存在')
    const author = studentById(world, share.studentId)!
    if (!studentIn(world, author.runId, me().userId)) refuse(1, '您还不是本期学员')
    const coach = personOf(world, classOf(world, author)!.teacherId)
    return {
      shareTitle: share.title,
      shareContent: share.text,
      studentName: author.name,
      studentImg: author.avatar,
      createTime: share.time,
      topicList: TOPIC_QUESTIONS.map((question, i) => ({ question, answer: share.topic[i] })),
      commentList: share.comments.map((content) => ({
        teacherName: coach.nickName,
        teacherImg: coach.headImgUrl,
        content,
        createTime: share.time + HOUR,
      })),
    }
  },
})
