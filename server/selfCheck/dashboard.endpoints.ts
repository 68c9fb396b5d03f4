import type { GrowUpIndex } from '@/apis/records/selfCheck'
import type { Database } from '../core/database'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { getRoles, isRewardedInMoney } from '../database/account/roles'
import { createReferrerCard } from '../database/referral/referrer'
import { getChecksOf } from '../database/selfCheck/checks'
import { MAIN_FORM_ID } from '../database/selfCheck/forms'
import { appRelease } from '../database/start/release'
import { calculateBmi, countSymptomChanges, getDirections } from './findings'

type Dashboard = Complete<GrowUpIndex>

const GUEST_DASHBOARD: Dashboard = {
  version: undefined,
  weight: undefined,
  bmi: undefined,
  reason: undefined,
  isCheck: false,
  auth: false,
  share: false,
  isIntegral: false,
  isTeamRecommend: false,
  lastId: undefined,
  recommendUserInfo: undefined,
  numInfo: undefined,
}

function getRights(db: Database, userId: number): Partial<Dashboard> {
  const roles = getRoles(db, userId)
  const referrer = createReferrerCard(db, userId)
  return {
    auth: roles.has('checkResults'),
    share: roles.has('checkSharing'),
    isIntegral: !isRewardedInMoney(db, userId),
    isTeamRecommend: roles.has('teamRecommender'),
    recommendUserInfo: referrer && {
      headImg: referrer.headPortrait,
      name: referrer.nickName,
      tel: referrer.telephone,
      lockStatus: referrer.lockStatus,
      qrCodeUrl: referrer.qrCodeUrl,
    },
  }
}

function getLatestResult(db: Database, userId: number): Partial<Dashboard> {
  const [latest, previous] = getChecksOf(db, { userId }, MAIN_FORM_ID)
  if (!latest) return { isCheck: false }
  const directions = getDirections(latest).filter(({ symptomCount }) => symptomCount > 0)
  return {
    isCheck: true,
    lastId: latest.id,
    weight: latest.weight,
    bmi: calculateBmi(latest),
    numInfo: countSymptomChanges(latest, previous),
    reason: directions.map(({ name, parentId, symptomCount }) => ({
      name,
      colorCode: parentId,
      score: symptomCount / latest.itemIds.length,
    })),
  }
}

export default defineEndpoints({
  growUpIndex: ({ db, user }) => ({
    ...GUEST_DASHBOARD,
    version: appRelease(db).iosVersion,
    ...(user && { ...getRights(db, user.userId), ...getLatestResult(db, user.userId) }),
  }),
})
