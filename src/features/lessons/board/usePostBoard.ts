import { shallowRef } from 'vue'
import { getHomeworkPostList } from '@/apis/circle'
import { usePosts } from '@/components/posts/usePosts'
import type { LessonPosts } from '../kinds/lessonKind'
import { boardSorts, type BoardSort } from './boardSorts'

/** The `type` in requests for posts about a lesson. */
const LIST_TYPE = { LESSON: 3, CLASS_REVIEW: 6 }

/** The messages about a lesson, where they are posts of the learning circle. They are loaded by the first `reload`. */
export function usePostBoard(lessonId: string, { lessonType, isClassReview = false }: LessonPosts) {
  const sort = shallowRef<BoardSort>(boardSorts[0])
  const lessonFields = {
    type: isClassReview ? LIST_TYPE.CLASS_REVIEW : LIST_TYPE.LESSON,
    resourceType: lessonType,
    resourceId: lessonId,
  }
  const posts = usePosts((page, order) => getHomeworkPostList({ ...page, ...lessonFields, order }), {
    isUnderLesson: true,
    getFilter: () => sort.value.postOrder,
    immediate: false,
  })
  return {
    posts,
    /** The page that opens for a post has no card that leads to the lesson. */
    hidesLessonCard: isClassReview,
    sort,
    changeSort(newSort: BoardSort) {
      sort.value = newSort
      void posts.reload()
    },
  }
}

export type PostBoardState = ReturnType<typeof usePostBoard>
