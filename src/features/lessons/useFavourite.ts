import { ref, watch } from 'vue'
import { isRefusal } from '@/apis/http'
import { addFavorites, removeFavorites } from '@/apis/study'
import { useAction } from '@/habits'
import { toast } from '@/platform/feedback'
import { passGate } from '@/store/gate'
import type { Lesson } from './kinds/lesson'

/** Whether a lesson is among the member's favourites, and the button for it. Each new record has the last word. */
export function useFavourite(item: { id: string; type?: string }, record: () => Pick<Lesson, 'favorites'> | undefined) {
  const on = ref(false)
  watch(
    record,
    (now) => {
      on.value = Boolean(now?.favorites)
    },
    { immediate: true },
  )

  const toggle = useAction(async () => {
    if (!passGate()) return
    const [send, words] = on.value ? [removeFavorites, '取消收藏'] : [addFavorites, '收藏']
    const done = await send(item).catch((error) => {
      if (isRefusal(error)) return false
      throw error
    })
    if (done) on.value = !on.value
    toast(words + (done ? '成功' : '失败'))
  })

  return { on, toggle }
}
