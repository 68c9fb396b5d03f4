import { ref, watch } from 'vue'
import { isRejection } from '@/apis/http'
import { addFavorites, removeFavorites } from '@/apis/lessons'
import { useAction, type RequestState } from '@/composables'
import { toast } from '@/platform/feedback'
import { requireLoginAndPhone } from '@/store/gate'
import type { Lesson } from './kinds/lesson'

/** Whether a lesson is one of the user's favorites, and the action that changes this. */
export function useFavorite(
  /** How the server identifies the lesson in the list of favorites. Lessons without a `type` can't be favorites. */
  favorite: { id: string; type?: string },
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
    const isAccepted = await sendChange(isAdding)
    if (!isAccepted) {
      toast(`${actionName}失败`)
      return
    }
    isFavorite.value = isAdding
    // The response to a request that is still running may contain the old state, so the lesson is requested again.
    if (lessonRequest.isFetching.value) void lessonRequest.reload()
    toast(`${actionName}成功`)
  })

  /** Returns whether the server has accepted the change. */
  async function sendChange(isAdding: boolean): Promise<boolean> {
    const changeFavorite = isAdding ? addFavorites : removeFavorites
    try {
      const response = await changeFavorite(favorite)
      // An empty response means that the server hasn't changed anything.
      return Boolean(response)
    } catch (error) {
      if (isRejection(error)) return false
      // `useAction` shows network errors.
      throw error
    }
  }

  return { isFavorite, toggle }
}
