/**
 * The lists of followed users and of followers. The server says "focus" for the users whom a user follows, and "follow"
 * for that user's followers.
 */

import { getFollowedUsers, getFollowers } from '@/apis/circle'
import { FOLLOW_STATE, type CircleFollowUser } from '@/apis/records/circleUsers'

interface FollowPageRequest {
  /** The first page is 1. */
  page: number
  size: number
  /** The last user of the previous page. */
  lastRow?: CircleFollowUser
}

interface FollowListSettings {
  /** The field in which each row of this list has its `FOLLOW_STATE`. */
  stateField: 'focusState' | 'followState'
  emptyText: string
  /** `searchUserId` is the server's name for the user whose list this is. */
  loadPage(request: FollowPageRequest, searchUserId: string): Promise<CircleFollowUser[] | null | undefined>
}

export const FOLLOW_LISTS = {
  followedUsers: {
    stateField: 'focusState',
    emptyText: '暂无关注哦~',
    // Here, the server finds the next page by the last row, and not by a page number.
    async loadPage({ lastRow, size }, searchUserId) {
      const response = await getFollowedUsers({ lastId: lastRow?.id ?? '', pageSize: size, searchUserId })
      return response?.focusList
    },
  },
  followers: {
    stateField: 'followState',
    emptyText: '暂无粉丝哦~',
    async loadPage({ page, size }, searchUserId) {
      const response = await getFollowers({ pageNumber: page, pageSize: size, searchUserId })
      return response?.followList
    },
  },
} satisfies Record<string, FollowListSettings>

interface FollowButton {
  text: string
  isFollowing: boolean
}

/**
 * The button of a row, by its `FOLLOW_STATE`. A row with any other state, such as the current user's own row, has no
 * button.
 */
export const FOLLOW_BUTTONS: Partial<Record<number, FollowButton>> = {
  [FOLLOW_STATE.NONE]: { text: '关注', isFollowing: false },
  [FOLLOW_STATE.FOLLOWER]: { text: '关注', isFollowing: false },
  [FOLLOW_STATE.FOLLOWING]: { text: '已关注', isFollowing: true },
  [FOLLOW_STATE.MUTUAL]: { text: '互相关注', isFollowing: true },
}
