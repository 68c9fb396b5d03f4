import { getHomeworkPostList } from '@/apis/circle'
import { POST_LIST_TYPE, type PostListType } from '@/apis/records/circle'
import { getUserId } from '@/store/session'
import { toList } from '@/utils/lists'
import { TEXTS_PER_PAGE } from './publishedTexts'

/** Loads the newest posts of the current user, as many as fit on a page. */
export const loadOwnPosts = () => loadNewest(POST_LIST_TYPE.POSTS)

/** Loads the newest homework of the current user, as much as fits on a page. */
export const loadOwnHomework = () => loadNewest(POST_LIST_TYPE.HOMEWORK)

async function loadNewest(type: PostListType) {
  const response = await getHomeworkPostList({
    searchUserId: getUserId(),
    currentPage: 1,
    pageSize: TEXTS_PER_PAGE,
    type,
  })
  return toList(response?.circlePostVoList)
}
