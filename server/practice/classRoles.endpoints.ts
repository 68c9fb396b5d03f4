/**
 * The endpoints with which users who have paid for a practical class apply for a role in it. Each order allows one
 * application.
 */

import { defineTable } from '../core/database'
import { defineEndpoints, throwRejection } from '../core/endpoints'
import { getOwnOrder } from '../database/payment/orders'

const OFFERED_ROLES = [
  { id: 1, name: '班长', description: '带着大家一起上课、一起打卡，有人掉队时问候一声。' },
  { id: 2, name: '学习委员', description: '整理每天的课程重点，收一收大家的问题。' },
  { id: 3, name: '文艺委员', description: '张罗班会和结业展示，让班级热闹起来。' },
]

/** The id of the role for which a user has applied, by the id of the order. */
const getApplications = defineTable(() => new Map<number, number>())

export default defineEndpoints({
  /** The roles for which the user can apply with an order. */
  queryContestedRoleList: (call) => {
    // Some pages only know the number of the order, and others only its id.
    const orderNoOrId = call.fields.orderCode || call.fields.orderId
    const { id, kind, state } = getOwnOrder(call, orderNoOrId)
    const canApply = kind === 'practicalClass' && state === 'paid' && !getApplications(call.db).has(id)
    return canApply ? OFFERED_ROLES : []
  },

  /** Applies for a role. */
  submitCampaignFor: (call) => {
    const order = getOwnOrder(call, call.fields.orderId)
    const roleId = Number(call.fields.roleId)
    const isOffered = OFFERED_ROLES.some(({ id }) => id === roleId)
    if (!isOffered) throwRejection('该职位不存在')
    getApplications(call.db).set(order.id, roleId)
  },
})
