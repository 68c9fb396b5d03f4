/*
 * Describes both follow lists in one shape, so that a caller can load either in the same way. Each
 * `load` takes the rows out of its own response field. The number in a row's `relation` field then
 * picks the button from `RELATIONS`.
 */
import { focusList, followList } from '@/apis/circle'
import type { CircleFollowUser } from '@/apis/records/circle'
import type { Ask } from '@/habits'

interface FollowKind {
  /** The field in which its rows say how the viewer stands to them. */
  relation: 'focusState' | 'followState'
  empty: string
  load(ask: Ask<CircleFollowUser, undefined>, searchUserId: string): Promise<CircleFollowUser[] | null | undefined>
}

export const FOLLOW_LISTS = {
  followed: {
    relation: 'focusState',
    empty: '暂无关注哦~',
    // Continues from the id of the last row, whereas the followers are fetched by page number.
    load: async ({ last, size }, searchUserId) =>
      (await focusList({ lastId: last?.id ?? '', pageSize: size, searchUserId }))?.focusList,
  },
  followers: {
    relation: 'followState',
    empty: '暂无粉丝哦~',
    load: async ({ page, size }, searchUserId) =>
      (await followList({ pageNumber: page, pageSize: size, searchUserId }))?.followList,
  },
} satisfies Record<string, FollowKind>

/**
 * Shared by 0 and 3, which both show a button for following.
 */
const STRANGER = { text: '关注', following: false }
/** By the server's number; any other shows no button. */
export const RELATIONS: Partial<Record<number, { text: string; following: boolean }>> = {
  0: STRANGER,
  1: { text: '已关注', following: true },
  2: { text: '互相关注', following: true },
  3: STRANGER,
}
