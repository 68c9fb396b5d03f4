import { shallowRef } from 'vue'
import { getHomeworkPostList } from '@/apis/circle'
import { usePosts } from '@/components/posts/usePosts'
import { sorts, type Sort } from './sorts'

/** The messages under a lesson. `where` is the lesson, as the circle knows it. */
export function useBoard(where: { type: number; resourceType: number; resourceId: string }) {
  const sort = shallowRef<Sort>(sorts[0])
  const posts = usePosts((page, order) => getHomeworkPostList({ ...page, ...where, order }), {
    underLesson: true,
    filter: () => sort.value.code,
    now: false,
  })
  return {
    posts,
    sort,
    choose(chosen: Sort) {
      sort.value = chosen
      void posts.reload()
    },
  }
}
export type Board = ReturnType<typeof useBoard>
