import { ACTIVITY_TYPE, INVITATION_TYPE } from '../../src/apis/records/tickets'
import { buildInvitationRoute } from '../../src/features/tickets/invitation'
import { defineEndpoints } from '../core/endpoints'
import { getQrCodePath } from '../core/pictures/qrCode'
import { findActivity } from '../database/practice/activities'
import { OFFLINE_STRATEGY_ID, strategies } from '../database/practice/strategies'
import { getOffer, getOpenActivities, getStrategy } from '../database/tickets/offers'
import { requireSalesperson } from './requireSalesperson'

/** Salespeople invite others to practical classes, with a poster that contains a QR code. */

export default defineEndpoints({
  activityTypeList(call) {
    requireSalesperson(call)
    return {
      typeList: strategies.toReversed().map(({ id, name }) => ({
        typeId: id,
        typeName: name,
        strategyId: id,
        activityType: id === OFFLINE_STRATEGY_ID ? ACTIVITY_TYPE.OFFLINE : ACTIVITY_TYPE.ONLINE,
      })),
    }
  },

  activityContentList(call) {
    requireSalesperson(call)
    const { id, name } = getStrategy(call.fields.strategyId)
    const { presale } = getOffer(id)
    const contentList = getOpenActivities(call.db, id).map((activity) => ({
      activityId: activity.id,
      activityName: activity.name,
      type: INVITATION_TYPE.ACTIVITY as number,
    }))
    // Deposits and presale tickets belong to no activity, so their `activityId` is 0.
    if (presale?.deposit) {
      contentList.push({ activityId: 0, activityName: `${name} 订金`, type: INVITATION_TYPE.DEPOSIT })
    }
    if (presale) contentList.push({ activityId: 0, activityName: `${name} 预售`, type: INVITATION_TYPE.PRESALE })
    return { contentList }
  },

  inviteNewActualPoster(call) {
    const { userId, nickName, headImgUrl } = requireSalesperson(call)
    const { type, contentId, activityId } = call.fields
    const { id: strategyId } = getStrategy(contentId)
    const isOffline = findActivity(call.db, activityId)?.deliveryMode === 'OFFLINE'
    const route = buildInvitationRoute(
      { strategyId, activityType: isOffline ? ACTIVITY_TYPE.OFFLINE : ACTIVITY_TYPE.ONLINE },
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
