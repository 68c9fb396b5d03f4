import { ref, watch } from 'vue'
import { isRejection } from '@/apis/http'
import { addFavorites, removeFavorites } from '@/apis/lessons'
import { useAction, type RequestState } from '@/composables'
import { toast } from '@/platform/feedback'
import { requireLoginAndPhone } from '@/store/gate'
import type { Lesson } from './kinds/lesson'

/** Whether a lesson is one of the user's favorites, and the action that changes this. */
export function useFavorite(
  item: { id: string; type?: string },
  getLesson: () => Pick<Lesson, 'isFavorite'> | undefined,
  lessonRequest: Pick<RequestState<unknown>, 'isFetching' | 'reload'>,
) {
  const isFavorite = ref(false)
  watch(
    getLesson,
    (lesson) => {
      isFavorite.value = Boolean(lesson?.isFavorite)
    },
    { immediate: true },
  )

  const toggle = useAction(async () => {
    if (!requireLoginAndPhone()) return
    const isAdding = !isFavorite.value
    const actionName = isAdding ? '收藏' : '取消收藏'
    if (!(await sendChange(isAdding))) {
      toast(`${actionName}失败`)
      return
    }
    isFavorite.value = isAdding
    // If the lesson is loading, its request was sent before the change, and the response would show the old state again.
    if (lessonRequest.isFetching.value) void lessonRequest.reload()
    toast(`${actionName}成功`)
  })

  /** Returns whether the server has accepted the change. */
  async function sendChange(isAdding: boolean): Promise<boolean> {
    try {
      return Boolean(await (isAdding ? addFavorites(item) : removeFavorites(item)))
    } catch (error) {
      if (isRejection(error)) return false
      throw error
    }
  }

  return { isFavorite, toggle }
}
