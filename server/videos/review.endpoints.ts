import { askedRun, photosOfRun } from '../database/videos/review'
import { defineEndpoints } from '../core/endpoints'
import { getActivityEnd, ROLE, getStudents } from '../database/practice/runs'

/** The page that looks back on a past class. */

export default defineEndpoints({
  getTrainDetail: (call) => {
    const run = askedRun(call)
    const studentCount = getStudents(call.db, run.id).filter(({ roleId }) => roleId !== ROLE.COACH).length
    const hasEnded = getActivityEnd(run) < call.db.now()
    const graduateCount = hasEnded ? studentCount : 0
    return {
      title: run.name,
      studyPeople: studentCount,
      graduatePeople: graduateCount,
      // As if every graduate had done the homework of every day.
      homeworkNum: graduateCount * run.days,
      memoryShareDesc: `${run.days}天，${studentCount}个家庭一起走过的日子。`,
      memoryShareImg: run.picture,
    }
  },
  examRegistrationReview: (call) => ({ cateName: '精彩瞬间', imgList: photosOfRun(call) }),
})
