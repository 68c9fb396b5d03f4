import { getHomeworkPostList } from '@/apis/circle'
import { userId } from '@/store/session'
import { WRITTEN_PAGE_SIZE } from './writtenTexts'

/** The `type` by which the server lists a user's posts. Homework includes what the user has written below lessons. */
export const POST_LIST_TYPE = { HOMEWORK: 1, POSTS: 4 } as const
export type PostListType = (typeof POST_LIST_TYPE)[keyof typeof POST_LIST_TYPE]

/** These load the first page of the current user's posts, newest first. */
export const loadOwnPosts = () => loadNewest(POST_LIST_TYPE.POSTS)
export const loadOwnHomework = () => loadNewest(POST_LIST_TYPE.HOMEWORK)

async function loadNewest(type: PostListType) {
  const response = await getHomeworkPostList({
    searchUserId: userId(),
    currentPage: 1,
    pageSize: WRITTEN_PAGE_SIZE,
    type,
  })
  return response?.circlePostVoList ?? []
}
