import type { GrowUpIndex } from '../../src/apis/records/selfCheck'
import type { Database } from '../core/database'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { getRoles, isRewardedInMoney } from '../database/account/roles'
import { createReferrerCard } from '../database/referral/referrer'
import { getChecksOf, type Check } from '../database/selfCheck/checks'
import { MAIN_FORM_ID } from '../database/selfCheck/forms'
import { getAppRelease } from '../database/start/release'
import { calculateBmi, countSymptomChanges } from './answers'
import { getDirections } from './directions'

/** The dashboard, which shows the result of the user's latest health self-check and the tools that the user may use. */

type Dashboard = Complete<GrowUpIndex>

export default defineEndpoints({
  growUpIndex: ({ db, user }) => {
    const { iosVersion } = getAppRelease(db)
    if (!user) return { ...GUEST_DASHBOARD, version: iosVersion }
    const [latestCheck, previousCheck] = getChecksOf(db, { userId: user.userId }, MAIN_FORM_ID)
    return {
      ...GUEST_DASHBOARD,
      version: iosVersion,
      ...getPermissions(db, user.userId),
      recommendUserInfo: getReferrer(db, user.userId),
      ...(latestCheck && summarizeResult(latestCheck, previousCheck)),
    }
  },
})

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

function getPermissions(db: Database, userId: number): Partial<Dashboard> {
  const roles = getRoles(db, userId)
  return {
    auth: roles.has('checkResults'), // Whether the user can fill in checks for friends.
    share: roles.has('checkSharing'),
    isIntegral: !isRewardedInMoney(db, userId),
    isTeamRecommend: roles.has('teamRecommender'),
  }
}

function getReferrer(db: Database, userId: number): Dashboard['recommendUserInfo'] {
  const referrer = createReferrerCard(db, userId)
  if (!referrer) return undefined
  const { headPortrait, nickName, telephone, lockStatus, qrCodeUrl } = referrer
  return { headImg: headPortrait, name: nickName, tel: telephone, lockStatus, qrCodeUrl }
}

function summarizeResult(check: Check, previousCheck: Check | undefined): Partial<Dashboard> {
  const directions = getDirections(check).filter(({ symptomCount }) => symptomCount > 0)
  return {
    isCheck: true, // The user has made a check.
    lastId: check.id,
    weight: check.weight,
    bmi: calculateBmi(check),
    numInfo: countSymptomChanges(check, previousCheck),
    reason: directions.map(({ name, parentId, symptomCount }) => ({
      name,
      colorCode: parentId,
      score: symptomCount / check.symptomIds.length,
    })),
  }
}
