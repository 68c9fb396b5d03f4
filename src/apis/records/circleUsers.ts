/** Users of the learning circle: whom they follow, their profiles and the rankings. Field names are the server's. */

import type { CodeOf } from '@/utils/codes'
import type { POST_LESSON_TYPE } from './circle'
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

  // How the current user is related to this user. Each endpoint has its own field for it.

  /** In the list of followed users. */
  focusState?: CodeOf<typeof FOLLOW_STATE>
  /** In the list of followers. */
  followState?: CodeOf<typeof FOLLOW_STATE>
  /** In the response to following or unfollowing the user. */
  type?: CodeOf<typeof FOLLOW_STATE>
}

/** A lesson that the user has shared often. */
export interface SharedContent {
  resourceId: number
  resourceType: CodeOf<typeof POST_LESSON_TYPE>
  resourceImg?: string
  resourceName?: string
  shareNum?: number
}

/** The values of `submit` in a profile. */
export const PROFILE_RELATION = { SELF: -1, NOT_FOLLOWING: 0, FOLLOWING: 1 } as const

/** A user's profile. "The user" is the one whom the profile describes, and not the current user. */
export interface CircleUserProfile {
  headImgUrl?: string
  nickname?: string
  userNo?: string
  /** How many likes the user's posts have received. */
  postPraiseNum?: number
  /** How many likes the user's homework has received. */
  homeworkPraiseNum?: number
  /** How the current user is related to the user. */
  submit?: CodeOf<typeof PROFILE_RELATION>
  /** Whether the current user is a moderator. */
  isAdmin?: Flag
  /** Whether a moderator has muted the user. */
  isMute?: Flag
  /** The number of days since the user registered. */
  registerCount?: number
  /** The share of all users who have studied less than the user, from 0 to 1. */
  exceedingUserProportion?: number | string
  /** How many people the user has brought to the platform. */
  numberOfHelpers?: number
  /** Study credits (学分). */
  credit?: number
  homeworkNum?: number
  postNum?: number
  /** How many others the user follows. */
  myAttentionNum?: number
  /** How many others follow the user. */
  attentionMyNum?: number
  /** The number of tips received. */
  rewardMyNum?: number
  /** The number of tips given. */
  myRewardNum?: number
  /** How long the user has studied, such as `12小时5分`. */
  allTime?: string
  /** The number of lessons that the user has finished. */
  lessCount?: number
  /** For how many days in a row the user has studied. */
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

/** One of the rankings. Only its own list is set. */
export interface CircleRankList {
  /** How the ranking is made, as text for the user. */
  rankRule?: string
  likeList?: RankRow[] | null
  postList?: RankRow[] | null
  homeworkList?: RankRow[] | null
  commentList?: RankRow[] | null
  shareList?: RankRow[] | null
}
export type RankName = Exclude<keyof CircleRankList, 'rankRule'>
