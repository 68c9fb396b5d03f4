import { family, refuse } from '../core/family'
import { slice } from '../core/world'
import { assistantOf } from '../world/training/assistants'

/** Applications for the camps of teachers and cadres: one a member and kind. */
export const applications = slice(
  (): Array<{ userId: number; type: string; name: string; telephone: string; teacherId: number }> => [],
)

export default family({
  getPracticeApply({ world, me, fields: { type, name, telephone, teacherId } }) {
    const { userId } = me()
    const assistant = assistantOf(teacherId) ?? refuse(1, '助教不存在')
    if (!type || !name || !telephone) refuse(1, '请完善申请信息')
    if (applications(world).some((one) => one.userId === userId && one.type === type)) refuse(1, '您已提交过申请')
    applications(world).push({ userId, type, name, telephone, teacherId: assistant.id })
  },
})
