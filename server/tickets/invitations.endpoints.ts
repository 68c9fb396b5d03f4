/**
 * The endpoints with which salespeople invite others to practical classes. They share a poster that contains a QR code.
 * The API calls a class a strategy, and each run of the class an activity.
 */

import { INVITATION_TYPE, type InvitationTarget } from '../../src/apis/records/ticketInvitations'
import { ACTIVITY_TYPE } from '../../src/apis/records/tickets'
import { buildInvitationRoute } from '../../src/features/tickets/invitation'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { getQrCodePath } from '../core/pictures/qrCode'
import { OFFLINE_STRATEGY_ID, requireStrategy, strategies } from '../database/practice/strategies'
import { getOffer, getOpenActivities } from '../database/tickets/offers'
import { requireSalesperson } from './requireSalesperson'

export default defineEndpoints({
  /** The classes, from which the salesperson selects one. */
  activityTypeList(call) {
    requireSalesperson(call)
    // The app preselects the first class.
    const onlineClasses = strategies.filter(({ id }) => id !== OFFLINE_STRATEGY_ID)
    const classes = [requireStrategy(OFFLINE_STRATEGY_ID), ...onlineClasses]
    return {
      typeList: classes.map(({ id, name }) => ({
        typeId: id, // The app reads the same id under two names.
        typeName: name,
        strategyId: id,
        activityType: getActivityType(id),
      })),
    }
  },

  /** What the invited person can buy for a class: a ticket to an open activity, a deposit or a voucher. */
  activityContentList(call) {
    requireSalesperson(call)
    const { id, name } = requireStrategy(call.fields.strategyId)
    const { presale } = getOffer(id)
    const contentList: Complete<InvitationTarget>[] = getOpenActivities(call.db, id).map((activity) => ({
      activityId: activity.id,
      activityName: activity.name,
      type: INVITATION_TYPE.ACTIVITY,
    }))
    // Deposits and vouchers are for no activity yet, so their `activityId` is 0.
    if (presale?.deposit) {
      contentList.push({ activityId: 0, activityName: `${name} 订金`, type: INVITATION_TYPE.DEPOSIT })
    }
    if (presale) contentList.push({ activityId: 0, activityName: `${name} 预售`, type: INVITATION_TYPE.PRESALE })
    return { contentList }
  },

  /** The parts of the poster, which the app puts together. */
  inviteNewActualPoster(call) {
    const { userId, nickName, headImgUrl } = requireSalesperson(call)
    // The app sends the id of the class as `contentId`.
    const { type, contentId, activityId } = call.fields
    const { id: strategyId } = requireStrategy(contentId)
    const route = buildInvitationRoute(
      { strategyId, activityType: getActivityType(strategyId) },
      { type: Number(type), activityId: Number(activityId) },
      userId,
    )
    return {
      backgroundImg: `/static/classInvitation/${strategyId}.png`,
      headImg: headImgUrl,
      name: nickName,
      qrCode: getQrCodePath(call.origin + route),
    }
  },
})

const getActivityType = (strategyId: number) =>
  strategyId === OFFLINE_STRATEGY_ID ? ACTIVITY_TYPE.OFFLINE : ACTIVITY_TYPE.ONLINE
