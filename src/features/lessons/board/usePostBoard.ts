import { shallowRef } from 'vue'
import { getHomeworkPostList } from '@/apis/circle'
import { usePosts } from '@/components/posts/usePosts'
import { sorts, type Sort } from './sorts'

/** The messages about a lesson, where they are posts of the learning circle. They are loaded by the first `reload`. */
export function usePostBoard(lesson: { type: number; resourceType: number; resourceId: string }) {
  const sort = shallowRef<Sort>(sorts[0])
  const posts = usePosts((page, order) => getHomeworkPostList({ ...page, ...lesson, order }), {
    isUnderLesson: true,
    filter: () => sort.value.code,
    immediate: false,
  })
  return {
    posts,
    sort,
    changeSort(newSort: Sort) {
      sort.value = newSort
      void posts.reload()
    },
  }
}

export type PostBoardState = ReturnType<typeof usePostBoard>
