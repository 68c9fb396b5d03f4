import { getHomeworkPostList } from '@/apis/circle'
import { POST_LIST_TYPE, type PostListType } from '@/apis/records/circle'
import { getUserId } from '@/store/session'
import { TEXTS_PER_PAGE } from './publishedTexts'

/** Both functions load the first page of what the current user has written, newest first. */
export const loadOwnPosts = () => loadNewest(POST_LIST_TYPE.POSTS)
export const loadOwnHomework = () => loadNewest(POST_LIST_TYPE.HOMEWORK)

async function loadNewest(type: PostListType) {
  const response = await getHomeworkPostList({
    searchUserId: getUserId(),
    currentPage: 1,
    pageSize: TEXTS_PER_PAGE,
    type,
  })
  return response?.circlePostVoList ?? []
}
