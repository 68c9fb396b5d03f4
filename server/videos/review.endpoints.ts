/** The endpoints for the review of a past class. The API calls a class with a start and an end date an "activity". */

import { getActivityPhotos } from '../database/videos/review'
import { defineEndpoints } from '../core/endpoints'
import { getActivityEnd, getStudents, requireActivity } from '../database/practice/activities'
import { ROLE } from '../database/practice/roles'

export default defineEndpoints({
  /** The figures and texts about the class. */
  getTrainDetail: (call) => {
    const activity = requireActivity(call.db, call.fields.activityId)
    const studentCount = getStudents(call.db, activity.id).filter(({ roleId }) => roleId !== ROLE.COACH).length
    const hasEnded = getActivityEnd(activity) < call.db.now()
    const graduateCount = hasEnded ? studentCount : 0
    return {
      title: activity.name,
      studyPeople: studentCount,
      graduatePeople: graduateCount,
      // The database has no homework of past classes. This assumes that every graduate has submitted one a day.
      homeworkNum: graduateCount * activity.days,
      memoryShareDesc: `${activity.days}天，${studentCount}个家庭一起走过的日子。`,
      memoryShareImg: activity.picture,
    }
  },
  /** The photos of the class, in spite of the name. */
  examRegistrationReview: (call) => ({ cateName: '精彩瞬间', imgList: getActivityPhotos(call) }),
})
