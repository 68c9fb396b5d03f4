import { focusList, followList } from '@/apis/circle'
import type { CircleFollowUser } from '@/apis/records/circle'
import type { PageRequest } from '@/composables'

interface FollowListKind {
  /** The field of a row that says whether the current user follows this person, see `FOLLOW_STATES`. */
  stateField: 'focusState' | 'followState'
  emptyText: string
  loadPage(
    request: PageRequest<CircleFollowUser, undefined>,
    searchUserId: string,
  ): Promise<CircleFollowUser[] | null | undefined>
}

/** Whom a user follows, and who follows them. */
export const FOLLOW_LISTS = {
  followed: {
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
} satisfies Record<string, FollowListKind>

interface FollowState {
  buttonText: string
  isFollowing: boolean
}

const NOT_FOLLOWING: FollowState = { buttonText: '关注', isFollowing: false }

/** By the server's number. A row with any other number has no button. */
export const FOLLOW_STATES: Partial<Record<number, FollowState>> = {
  0: NOT_FOLLOWING,
  1: { buttonText: '已关注', isFollowing: true },
  2: { buttonText: '互相关注', isFollowing: true },
  3: NOT_FOLLOWING,
}
