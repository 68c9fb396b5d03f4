/** The dashboard, which shows the result of the user's latest health self-check and the tools that the user may use. */

import type { GrowUpIndex } from '../../src/apis/records/selfCheckDashboard'
import type { Database } from '../core/database'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { getRoles, isRewardedInMoney } from '../database/account/roles'
import { createReferrerCard } from '../database/referral/referrer'
import { getChecksOf, type Check } from '../database/selfCheck/checks'
import { MAIN_FORM_ID } from '../database/selfCheck/forms'
import { getAppRelease } from '../database/start/release'
import { countSymptomChanges } from './answers'
import { calculateBmi } from './bmi'
import { getDirectionScores } from './directions'
import { isStudent } from './students'

type Dashboard = Complete<GrowUpIndex>

/** What guests see. For other users, the endpoint replaces what it knows about them. */
const EMPTY_DASHBOARD: Dashboard = {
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

export default defineEndpoints({
  growUpIndex: ({ db, user }) => {
    // While Apple is reviewing this version, the app shows credits instead of the dashboard on iPhones.
    const version = getAppRelease(db).iosVersion
    if (!user) return { ...EMPTY_DASHBOARD, version }

    // The newest checks come first. Checks of the user's friends aren't included.
    const [latestCheck, previousCheck] = getChecksOf(db, { userId: user.userId }, MAIN_FORM_ID)
    return {
      ...EMPTY_DASHBOARD,
      version,
      ...getPermissions(db, user.userId),
      recommendUserInfo: getReferrerContact(db, user.userId),
      ...(latestCheck && summarizeResult(latestCheck, previousCheck)),
    }
  },
})

function getPermissions(db: Database, userId: number): Partial<Dashboard> {
  const roles = getRoles(db, userId)
  return {
    auth: isStudent(db, userId), // May fill in checks for friends.
    share: roles.has('selfCheckInviter'), // May invite others to a check.
    isIntegral: !isRewardedInMoney(db, userId), // Is rewarded in health beans.
    isTeamRecommend: roles.has('teamRecommender'), // Sees the income from invitations.
  }
}

function getReferrerContact(db: Database, userId: number): Dashboard['recommendUserInfo'] {
  const referrer = createReferrerCard(db, userId)
  if (!referrer) return undefined
  const { headPortrait, nickName, telephone, lockStatus, qrCodeUrl } = referrer
  return { headImg: headPortrait, name: nickName, tel: telephone, lockStatus, qrCodeUrl }
}

function summarizeResult(check: Check, previousCheck: Check | undefined): Partial<Dashboard> {
  const directions = getDirectionScores(check).filter(({ symptomCount }) => symptomCount > 0)
  return {
    isCheck: true, // The user has completed a check.
    lastId: check.id,
    weight: check.weight,
    bmi: calculateBmi(check),
    numInfo: countSymptomChanges(check, previousCheck),
    // The sectors of the ring chart. The app selects the color by the number of the direction.
    reason: directions.map(({ name, number, symptomCount }) => ({
      name,
      colorCode: number,
      score: symptomCount / check.symptomIds.length,
    })),
  }
}
