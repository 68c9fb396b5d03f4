import { getHomeworkPostList } from '@/apis/circle'
import { userId } from '@/store/session'

/** The `type` of a member's list of posts. */
export const LIST = { HOMEWORK: 1, POSTS: 4 } as const
export type ListType = (typeof LIST)[keyof typeof LIST]

/** What the member has published last, without homework. */
export async function ownPosts() {
  const found = await getHomeworkPostList({ searchUserId: userId(), currentPage: 1, pageSize: 10, type: LIST.POSTS })
  return found?.circlePostVoList ?? []
}
