import { defineEndpoints } from '../core/endpoints'
import { getOrCreate } from '../core/lists'
import { startOfDay } from '../core/time'
import { getStudyRecords } from '../database/programme/studyRecords'
import { requireStudentOfActivity } from './access'

export default defineEndpoints({
  /** The app calls this when the student opens the home page of a period. The server stores on which days that was. */
  onlinePracticeSignIn: (call) => {
    const student = requireStudentOfActivity(call, Number(call.fields.activityId))
    const { signInDaysByStudentId } = getStudyRecords(call.db)
    const signInDays = getOrCreate(signInDaysByStudentId, student.id, () => new Set())
    signInDays.add(startOfDay(call.db.now()))
  },
})
