import { askedRun, photosOfRun } from '../world/videos/review'
import { family } from '../core/family'
import { endOf, ROLE, studentsOf } from '../world/practice/runs'

export default family({
  getTrainDetail: (call) => {
    const run = askedRun(call)
    const studyPeople = studentsOf(call.world, run.id).filter(({ roleId }) => roleId !== ROLE.COACH).length
    // Nobody has graduated before the end, and the homework is counted then: a piece a day from each.
    const graduatePeople = endOf(run) < call.world.now() ? studyPeople : 0
    return {
      title: run.name,
      studyPeople,
      graduatePeople,
      homeworkNum: graduatePeople * run.days,
      memoryShareDesc: `${run.days}天，${studyPeople}个家庭一起走过的日子。`,
      memoryShareImg: run.picture,
    }
  },
  examRegistrationReview: (call) => ({ cateName: '精彩瞬间', imgList: photosOfRun(call) }),
})
