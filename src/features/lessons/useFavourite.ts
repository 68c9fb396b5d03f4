import { ref, watch } from 'vue'
import { isRefusal } from '@/apis/http'
import { addFavorites, removeFavorites } from '@/apis/study'
import { useAction, type RecordState } from '@/habits'
import { toast } from '@/platform/feedback'
import { passGate } from '@/store/gate'
import type { Lesson } from './kinds/lesson'

/** Whether a lesson is among the member's favourites, and the button for it. Each new record has the last word. */
export function useFavourite(
  item: { id: string; type?: string },
  lesson: () => Pick<Lesson, 'favorites'> | undefined,
  record: Pick<RecordState<unknown>, 'busy' | 'reload'>,
) {
  const on = ref(false)
  watch(
    lesson,
    (now) => {
      on.value = Boolean(now?.favorites)
    },
    { immediate: true },
  )

  const toggle = useAction(async () => {
    if (!passGate()) return
    const wanted = !on.value
    const [send, words] = wanted ? [addFavorites, '收藏'] : [removeFavorites, '取消收藏']
    const done = await send(item).catch((error) => {
      if (isRefusal(error)) return false
      throw error
    })
    if (done) {
      on.value = wanted
      if (record.busy.value) void record.reload() // what is on its way was asked for earlier
    }
    toast(words + (done ? '成功' : '失败'))
  })

  return { on, toggle }
}
