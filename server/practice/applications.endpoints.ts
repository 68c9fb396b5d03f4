import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { defineTable } from '../core/database'
import { findAssistant } from '../database/training/assistants'

interface Application {
  userId: number
  /** The kind of class, such as one for cadres. A user can apply once for each. */
  type: string
  name: string
  telephone: string
  teacherId: number
}

export const applications = defineTable((): Application[] => [])

export default defineEndpoints({
  getPracticeApply({ db, requireUser, fields: { type, name, telephone, teacherId } }) {
    const { userId } = requireUser()
    const assistant = findAssistant(teacherId) ?? rejectRequest('助教不存在')
    if (!type || !name || !telephone) rejectRequest('请完善申请信息')
    const hasApplied = applications(db).some(
      (application) => application.userId === userId && application.type === type,
    )
    if (hasApplied) rejectRequest('您已提交过申请')
    applications(db).push({ userId, type, name, telephone, teacherId: assistant.id })
  },
})
