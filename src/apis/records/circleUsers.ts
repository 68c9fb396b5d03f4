import type { Flag } from './common'
// Users

export interface CircleUser {
  userId: number
  nickname?: string
  headImgUrl?: string
}

/** A result of the search for users. The server sends the name in one of the two fields. */
export interface UserSearchResult extends CircleUser {
  nickName?: string
}

/** How the current user is related to a user in a list. `FOLLOWER`: only the other user follows. */
export const FOLLOW_STATE = { NONE: 0, FOLLOWING: 1, MUTUAL: 2, FOLLOWER: 3 } as const

/** A user in a list of followed users or followers. Each endpoint sends the `FOLLOW_STATE` in another of the last three fields. */
export interface CircleFollowUser extends CircleUser {
  /** The id of the row, not of the user. */
  id: number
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
  /** Days since this user has registered. */
  registerCount?: number
  /** The share of all users who have studied less than the user of this profile, from 0 to 1. */
  exceedingUserProportion?: number | string
  /** How many people this user has brought to the platform. */
  numberOfHelpers?: number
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
  lessCount?: number
  /** Consecutive days on which this user has studied. */
  contuinDays?: number
  /** The number of certificates, and their pictures. */
  honorNum?: number
  honorList?: string[] | null
  medalImgNum?: number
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
export type CircleRankList = { [N in RankName]?: RankRow[] | null } & { rankRule?: string }
