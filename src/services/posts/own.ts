import { getHomeworkPostList } from '@/apis/circle'
import { userId } from '@/store/session'

/** The `type` of a member's list of posts. */
export const LIST = { HOMEWORK: 1, POSTS: 4 } as const
export type ListType = (typeof LIST)[keyof typeof LIST]

/** What the member has published last, the newest first. */
const newestOf = (type: ListType) => async () => {
  const found = await getHomeworkPostList({ searchUserId: userId(), currentPage: 1, pageSize: 10, type })
  return found?.circlePostVoList ?? []
}
export const ownPosts = newestOf(LIST.POSTS)
/** Homework, and all that is written under lessons. */
export const ownHomework = newestOf(LIST.HOMEWORK)
