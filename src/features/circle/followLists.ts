import { focusList, followList } from '@/apis/circle'
import { FOLLOW_STATE, type CircleFollowUser } from '@/apis/records/circleUsers'
import type { PageRequest } from '@/composables'

interface FollowListSettings {
  /** The field of a row that has the `FOLLOW_STATE`. */
  stateField: 'focusState' | 'followState'
  emptyText: string
  loadPage(
    request: PageRequest<CircleFollowUser, undefined>,
    searchUserId: string,
  ): Promise<CircleFollowUser[] | null | undefined>
}

/** The users whom a user follows, and those who follow that user. */
export const FOLLOW_LISTS = {
  followedUsers: {
    stateField: 'focusState',
    emptyText: '暂无关注哦~',
    async loadPage({ lastRow, size }, searchUserId) {
      const response = await focusList({ lastId: lastRow?.id ?? '', pageSize: size, searchUserId })
      return response?.focusList
    },
  },
  followers: {
    stateField: 'followState',
    emptyText: '暂无粉丝哦~',
    async loadPage({ page, size }, searchUserId) {
      const response = await followList({ pageNumber: page, pageSize: size, searchUserId })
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
