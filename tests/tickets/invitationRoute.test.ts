import { expect, test } from 'vitest'
import { INVITATION_TYPE } from '@/apis/records/ticketInvitations'
import { ACTIVITY_TYPE } from '@/apis/records/tickets'
import { buildInvitationRoute } from '@/features/tickets/invitation'

test.each([
  {
    content: 'the presale of a class',
    type: INVITATION_TYPE.PRESALE,
    activityType: ACTIVITY_TYPE.OFFLINE,
    route: '/pages/profile/offlineCombatClass/OfflineCombatClass?paymentType=2&strategyId=5&promoteId=7',
  },
  {
    content: 'an offline activity',
    type: INVITATION_TYPE.ACTIVITY,
    activityType: ACTIVITY_TYPE.OFFLINE,
    route: '/pages/profile/offlineOpen/OfflineOpen?activityId=9&strategyId=5&promoteId=7',
  },
  {
    content: 'an online activity',
    type: INVITATION_TYPE.ACTIVITY,
    activityType: ACTIVITY_TYPE.ONLINE,
    route: '/pages/practicalUser/zarvicClass/ZarvicClass?activiteId=9&strategyId=5&promoteId=7',
  },
])('an invitation to $content leads to its introduction', ({ type, activityType, route }) => {
  const assistantId = 7
  expect(buildInvitationRoute({ strategyId: 5, activityType }, { type, activityId: 9 }, assistantId)).toBe(route)
})
