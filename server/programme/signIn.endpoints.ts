import { defineEndpoints } from '../core/endpoints'
import { requireStudentOfActivity } from './access'

export default defineEndpoints({
  /**
   * The app calls this when the student opens the home page of a period. The mock server doesn't store these visits,
   * since the app has no page that shows them.
   */
  onlinePracticeSignIn: (call) => {
    requireStudentOfActivity(call, Number(call.fields.activityId))
  },
})
