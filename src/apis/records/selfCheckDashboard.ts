/**
 * The dashboard of the self-checks (see `selfCheck.ts`). Field names are the server's. The server calls a direction, an
 * area that the person should improve, a "reason".
 */

import type { Flag } from './common'

/** A direction on the dashboard. */
export interface DashboardFocusArea {
  name?: string
  /** The share of the person's symptoms that belong to the direction, from 0 to 1. */
  score?: number
  /** The number of the direction, which decides its color. */
  colorCode?: number
}

/** Numbers of symptoms. */
export interface SymptomCounts {
  /** In this check. */
  th?: number
  /** In the previous check. */
  bf?: number
  /** New since the previous check. */
  add?: number
  /** Still there since the previous check. */
  still?: number
  /** Gone since the previous check. */
  del?: number
}

/** The person who has recommended the app to the user. */
interface ReferrerContact {
  headImg?: string
  name?: string
  tel?: string
  /** Whether the user can no longer change the referrer. */
  lockStatus?: Flag
  qrCodeUrl?: string
}

/** The dashboard, with the result of the user's latest check. */
export interface SelfCheckDashboard {
  /** The version of the app that Apple is reviewing. There, the page shows study credits instead of the dashboard. */
  version?: string
  weight?: number
  bmi?: number
  reason?: DashboardFocusArea[]
  /** Whether the user has made at least one check. Without one, there is no result to show. */
  isCheck?: boolean
  /** Whether the user may fill in checks for friends. */
  auth?: boolean
  /** Whether the user may invite others to a check. */
  share?: boolean
  /** Whether the user's rewards are beans. If not, they are money. */
  isIntegral?: boolean
  /** Whether the user invites others to buy columns, and can see the income from it (分享管理). */
  isTeamRecommend?: boolean
  /** The id of the latest check. */
  lastId?: number
  recommendUserInfo?: ReferrerContact
  numInfo?: SymptomCounts
}

// The platform's names for these types.
export type { SelfCheckDashboard as GrowUpIndex, DashboardFocusArea as GrowReason }
