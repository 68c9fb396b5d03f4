import { myOrder } from '../world/payment/orders'
import { family, refuse } from '../core/family'
import { slice } from '../core/world'

/** Whoever has paid for a practical class may stand for one of its offices. */

const roles = [
  { id: 1, name: '班长', description: '带着大家一起上课、一起打卡，有人掉队时问候一声。' },
  { id: 2, name: '学习委员', description: '整理每天的课程重点，收一收大家的问题。' },
  { id: 3, name: '文艺委员', description: '张罗班会和结业展示，让班级热闹起来。' },
]
/** The office that each member has asked for, by order. */
const applications = slice(() => new Map<number, number>())

export default family({
  queryContestedRoleList: (call) => {
    const { id, kind, state } = myOrder(call, call.fields.orderCode || call.fields.orderId)
    return kind === 'practicalClass' && state === 'paid' && !applications(call.world).has(id) ? roles : []
  },
  submitCampaignFor: (call) => {
    const { id } = myOrder(call, call.fields.orderId)
    const role = roles.find((one) => one.id === Number(call.fields.roleId)) ?? refuse(1, '该职位不存在')
    applications(call.world).set(id, role.id)
  },
})
