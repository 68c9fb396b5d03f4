/** The endpoint with which users apply for a training camp. They also name the assistant who looks after them. */

import { defineTable } from '../core/database'
import { defineEndpoints, throwRejection } from '../core/endpoints'
import { findAssistant } from '../database/training/assistants'

interface Application {
  userId: number
  /** The kind of training camp, as in the link to the form. A user can apply once for each kind. */
  type: string
  name: string
  telephone: string
  assistantId: number
}

export const getApplications = defineTable((): Application[] => [])

export default defineEndpoints({
  /** Despite its name, this endpoint receives an application. */
  getPracticeApply({ db, requireUser, fields: { type, name, telephone, teacherId } }) {
    const { userId } = requireUser()
    const assistant = findAssistant(teacherId) ?? throwRejection('助教不存在')
    if (!type || !name || !telephone) throwRejection('请完善申请信息')
    const hasApplied = getApplications(db).some(
      (application) => application.userId === userId && application.type === type,
    )
    if (hasApplied) throwRejection('您已提交过申请')
    getApplications(db).push({ userId, type, name, telephone, assistantId: assistant.id })
  },
})
