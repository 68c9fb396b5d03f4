/** Users of the learning circle: whom they follow, their profiles and the rankings. Field names are the server's. */

import type { Flag } from './common'

export interface CircleUser {
  userId: number
  nickname?: string
  headImgUrl?: string
}

/** A user found by a search. The server sends the name either as `nickname` or as `nickName`. */
export interface UserSearchResult extends CircleUser {
  nickName?: string
}

/** How the current user is related to a user in a list. `FOLLOWER`: only the other user follows. */
export const FOLLOW_STATE = { NONE: 0, FOLLOWING: 1, MUTUAL: 2, FOLLOWER: 3 } as const

/** A user in a list of followed users or followers. */
export interface CircleFollowUser extends CircleUser {
  /** The id of the row, not of the user. */
  id: number

  // Each endpoint sends the `FOLLOW_STATE` in a different one of these fields.
  focusState?: number
  followState?: number
  type?: number
}

/** A lesson that the user has shared often. */
export interface SharedContent {
  resourceId: number
  /** One of `POST_LESSON_TYPE`. */
  resourceType: number
  resourceImg?: string
  resourceName?: string
  shareNum?: number
}

/** The values of `submit` in a profile. */
export const PROFILE_RELATION = { SELF: -1, NOT_FOLLOWING: 0, FOLLOWING: 1 } as const

export interface CircleUserProfile {
  headImgUrl?: string
  nickname?: string
  userNo?: string
  /** The likes that this user has received for posts. */
  postPraiseNum?: number
  homeworkPraiseNum?: number
  /** How the current user is related to the user of this profile: one of `PROFILE_RELATION`. */
  submit?: number
  /** The current user is a moderator. */
  isAdmin?: Flag
  /** A moderator has muted this user. */
  isMute?: Flag
  /** The number of days since this user registered. */
  registerCount?: number
  /** The share of all users who have studied less than the user of this profile, from 0 to 1. */
  exceedingUserProportion?: number | string
  /** How many people this user has brought to the platform. */
  numberOfHelpers?: number
  /** Study credits (学分). */
  credit?: number
  homeworkNum?: number
  postNum?: number
  /** How many others the user of this profile follows. */
  myAttentionNum?: number
  /** How many others follow the user of this profile. */
  attentionMyNum?: number
  /** The number of tips received. */
  rewardMyNum?: number
  /** The number of tips given. */
  myRewardNum?: number
  /** How long this user has studied, such as `12小时5分`. */
  allTime?: string
  /** The number of lessons that this user has finished. */
  lessCount?: number
  /** For how many days in a row this user has studied. */
  contuinDays?: number
  /** The number of certificates. */
  honorNum?: number
  /** The pictures of the certificates. */
  honorList?: string[] | null
  /** The number of medals. */
  medalImgNum?: number
  /** The pictures of the medals. */
  medalImgList?: string[] | null
  learningMemberShareVoList?: SharedContent[] | null
}

// Rankings

export interface RankRow extends CircleUser {
  /** What the ranking counts, such as likes. */
  quantity?: number | string
}
export type RankName = 'likeList' | 'postList' | 'homeworkList' | 'commentList' | 'shareList'
/** Only the field of the requested ranking is set. */
export type CircleRankList = Partial<Record<RankName, RankRow[] | null>> & { rankRule?: string }
