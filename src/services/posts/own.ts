import { getHomeworkPostList } from '@/apis/circle'
import { userId } from '@/store/session'
import { WRITTEN_PAGE } from './written'

/** The `type` of a member's list of posts. */
export const LIST = { HOMEWORK: 1, POSTS: 4 } as const
export type ListType = (typeof LIST)[keyof typeof LIST]

const newestOf = (type: ListType) => async () => {
  const found = await getHomeworkPostList({ searchUserId: userId(), currentPage: 1, pageSize: WRITTEN_PAGE, type })
  return found?.circlePostVoList ?? []
}
export const ownPosts = newestOf(LIST.POSTS)
/** Homework, and all that is written under lessons. */
export const ownHomework = newestOf(LIST.HOMEWORK)
