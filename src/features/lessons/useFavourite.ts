import { ref, watch } from 'vue'
import { isRejection } from '@/apis/http'
import { addFavorites, removeFavorites } from '@/apis/study'
import { useAction, type RequestState } from '@/composables'
import { toast } from '@/platform/feedback'
import { requireLoginAndPhone } from '@/store/gate'
import type { Lesson } from './kinds/lesson'

/** Whether a lesson is one of the user's favourites, and the action that changes it. */
export function useFavourite(
  item: { id: string; type?: string },
  getLesson: () => Pick<Lesson, 'isFavourite'> | undefined,
  lessonRequest: Pick<RequestState<unknown>, 'isFetching' | 'reload'>,
) {
  const isFavourite = ref(false)
  watch(
    getLesson,
    (lesson) => {
      isFavourite.value = Boolean(lesson?.isFavourite)
    },
    { immediate: true },
  )

  const toggle = useAction(async () => {
    if (!requireLoginAndPhone()) return
    const isAdding = !isFavourite.value
    const isSaved = await save(isAdding)
    if (isSaved) {
      isFavourite.value = isAdding
      // The response to a request from before the change could undo it on screen.
      if (lessonRequest.isFetching.value) void lessonRequest.reload()
    }
    toast((isAdding ? '收藏' : '取消收藏') + (isSaved ? '成功' : '失败'))
  })

  /** Returns false if the server rejects the change. */
  async function save(isAdding: boolean) {
    try {
      return await (isAdding ? addFavorites(item) : removeFavorites(item))
    } catch (error) {
      if (isRejection(error)) return false
      throw error
    }
  }

  return { isFavourite, toggle }
}
