import { ref, watch } from 'vue'
import { addFavorites, removeFavorites } from '@/apis/lessons'
import { useAction, type RequestState } from '@/composables'
import { toast } from '@/platform/feedback'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import type { Lesson } from './kinds/lesson'
import { wasAccepted } from './wasAccepted'

interface FavoriteOptions {
  id: string
  /** The server's name for the kind of lesson. Lessons without a `type` can't be favorites. */
  type?: string
  getLesson(): Pick<Lesson, 'isFavorite'> | undefined
  lessonRequest: Pick<RequestState<unknown>, 'isFetching' | 'reload'>
}

/** Whether a lesson is one of the user's favorites, and the action that changes this. */
export function useFavorite({ id, type, getLesson, lessonRequest }: FavoriteOptions) {
  const isFavorite = ref(false)
  watch(
    getLesson,
    (lesson) => {
      isFavorite.value = Boolean(lesson?.isFavorite)
    },
    { immediate: true },
  )

  /** Adds the lesson to the favorites, or removes it. */
  const toggle = useAction(async () => {
    if (!requireLoginAndPhoneNumber()) return
    const isAdding = !isFavorite.value
    const actionName = isAdding ? '收藏' : '取消收藏'
    const changeFavorites = isAdding ? addFavorites : removeFavorites
    const isAccepted = await wasAccepted(changeFavorites({ id, type }))
    if (!isAccepted) {
      toast(`${actionName}失败`)
      return
    }
    isFavorite.value = isAdding
    // The response to a request that is still running may contain the old state, so the lesson is requested again.
    if (lessonRequest.isFetching.value) void lessonRequest.reload()
    toast(`${actionName}成功`)
  })

  return { isFavorite, toggle }
}
