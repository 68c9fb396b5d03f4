import { shallowRef } from 'vue'
import { getHomeworkPostList } from '@/apis/circle'
import { POST_LIST_TYPE } from '@/apis/records/circle'
import { usePosts } from '@/components/posts/usePosts'
import type { LessonPosts } from '../kinds/lessonKind'
import { DEFAULT_SORT, type BoardSort } from './boardSorts'

/**
 * Loads the messages about a lesson that are posts of the learning circle. Nothing is loaded before the first `reload`.
 */
export function usePostBoard(lessonId: string, { lessonType, isClassReview = false }: LessonPosts) {
  const sort = shallowRef<BoardSort>(DEFAULT_SORT)
  const lessonFields = {
    type: isClassReview ? POST_LIST_TYPE.ABOUT_CLASS_REVIEW : POST_LIST_TYPE.ABOUT_LESSON,
    resourceType: lessonType,
    resourceId: lessonId,
  }
  const posts = usePosts((page, order) => getHomeworkPostList({ ...page, ...lessonFields, order }), {
    areLessonMessages: true,
    getFilter: () => sort.value.postOrder,
    immediate: false,
  })
  return {
    posts,
    /** Whether the page of a post hides the card that leads to the lesson. */
    hidesLessonCard: isClassReview,
    sort,
    changeSort(newSort: BoardSort) {
      sort.value = newSort
      void posts.reload()
    },
  }
}

export type PostBoardState = ReturnType<typeof usePostBoard>
