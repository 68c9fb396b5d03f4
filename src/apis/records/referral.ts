/**
 * Users invite others to the app, and are rewarded for it. A user's referrer (推荐人) is the person who has invited them,
 * and the user is one of the referrer's fans (粉丝). Field names are the server's.
 */

import type { CodeOf } from '@/utils/codes'
import type { Amount } from '@/utils/prices'
import type { ServerTime } from './common'
import type { POSTER_TYPE } from './posters'
import type { REWARD_TYPE } from './wallet'

// Fans

/**
 * A fan of the current user or of somebody else. For fans of somebody else, the server sends only the ids, the name,
 * the avatar and the times.
 */
export interface Fan {
  id: number
  /** The user id of the fan. */
  userId: number
  headimgurl?: string
  nickname?: string
  /** Such as "学员". */
  levelName?: string
  /** Contrary to its name, whether the fan can no longer choose another referrer. */
  ischange?: boolean
  /** 1 if the fan has self-checks that the referrer can see. */
  checkself?: number
  telephone?: string
  /** 1 if the fan allows the referrer to see the phone number. */
  otherCanSeetelephone?: number
  /** When this person became a fan, as a Unix timestamp in seconds. */
  registerTimeSecond?: number
  /** The same time as `registerTimeSecond`. */
  recommendDatetime?: ServerTime
  /** How much the fan has spent. */
  totalCost?: Amount
  /** How many fans the fan has. */
  funsCounts?: number
}

export interface FansPage {
  fansList?: Fan[]
  fanscount?: number
  /** Whether the platform lets the user see the phone numbers of fans. Each fan has to allow it, too. */
  hasTelPermission?: boolean
}

/** What a list of fans is sorted by. `FANS`: how many fans they have themselves. The server expects strings. */
export const FAN_SORT = { TIME: '0', SPENDING: '1', FANS: '2', PHONE: '3' } as const

// Invitations to columns and to the membership, which the server calls recommendations

/** A column, or the membership, with the reward for inviting somebody who buys it. */
export interface InvitationColumn {
  /** 0 for the membership. */
  columnId: number
  teacherId?: number
  columnName?: string
  /** A subtitle of one line. */
  vision?: string
  coverImg?: string
  rewardPrice?: Amount
}

/** The user's rewards for invitations, and the columns to which they can invite others. */
export interface InvitationOverview {
  userId?: number
  /** Whether the user is rewarded in beans or in money. */
  rewardType?: CodeOf<typeof REWARD_TYPE>
  totalReward?: Amount
  /** The part of the rewards that the user can still spend or withdraw. */
  usefulReward?: Amount
  columnList?: InvitationColumn[]
}

/** What a poster invites to. */
export const INVITATION_TARGET = { MEMBERSHIP: 1, COLUMN: 2 } as const

/** A poster that invites to a column or to the membership. */
export interface RecommendPoster {
  backgroundImg?: string
  /** The inviter's avatar. */
  headImg?: string
  /** The inviter's name. */
  name?: string
}

/** The columns of one type, for which a user can create posters. */
export interface PosterColumnGroup {
  name?: string
  type?: CodeOf<typeof POSTER_TYPE>
  columnList?: Array<{ sourceId?: number; sourceName?: string }>
}

/** A poster that invites to a team column. */
export interface TeamPoster {
  sourcePicture?: string
  qrCode?: string
  /** The inviter's name. */
  recommend?: string
}

// Choosing a referrer

/**
 * The referrer whom the user has picked from the candidates. The candidates' page hands this choice back by calling
 * `chooseValue` on the page that opened it.
 */
export interface ReferrerChoice {
  userId: number
  userName?: string
}

/** A person whom the user can choose as the referrer. */
export interface ReferrerCandidate extends ReferrerChoice {
  userTel?: string
  userHead?: string
}

// The platform's names for these types.
export type { InvitationColumn as RecommendColumn, InvitationOverview as RecommendLearningPage }
