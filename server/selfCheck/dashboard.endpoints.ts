/**
 * The endpoint for the dashboard, which shows the result of the user's latest health self-check, and the tools that the
 * user may use.
 */

import type { SelfCheckDashboard } from '../../src/apis/records/selfCheckDashboard'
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

type Dashboard = Complete<SelfCheckDashboard>

/** The dashboard of a guest. For other users, the endpoint fills in what it knows about them. */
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

export default defineEndpoints({
  growUpIndex: ({ db, user }) => {
    // The version of the app that Apple is reviewing. On iPhones with this version, the app shows credits instead of
    // the dashboard.
    const version = getAppRelease(db).iosVersion
    if (!user) return { ...GUEST_DASHBOARD, version }

    // The newest checks come first. Checks of the user's friends aren't included.
    const [latestCheck, previousCheck] = getChecksOf(db, { userId: user.userId }, MAIN_FORM_ID)
    return {
      ...GUEST_DASHBOARD,
      version,
      ...getPermissions(db, user.userId),
      recommendUserInfo: getReferrerContact(db, user.userId),
      ...(latestCheck ? summarizeResult(latestCheck, previousCheck) : {}),
    }
  },
})

type Permissions = Pick<Dashboard, 'auth' | 'share' | 'isIntegral' | 'isTeamRecommend'>

function getPermissions(db: Database, userId: number): Permissions {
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

type ResultSummary = Pick<Dashboard, 'isCheck' | 'lastId' | 'weight' | 'bmi' | 'numInfo' | 'reason'>

function summarizeResult(check: Check, previousCheck: Check | undefined): ResultSummary {
  const directions = getDirectionScores(check).filter(({ symptomCount }) => symptomCount > 0)
  return {
    isCheck: true, // The user has completed a check.
    lastId: check.id,
    weight: check.weight,
    bmi: calculateBmi(check),
    numInfo: countSymptomChanges(check, previousCheck),
    // The sectors of the ring chart.
    reason: directions.map(({ name, position, symptomCount }) => ({
      name,
      colorCode: position,
      score: symptomCount / check.symptomIds.length, // The share of the person's symptoms, from 0 to 1.
    })),
  }
}
