import { onScopeDispose, ref, watch, watchEffect } from 'vue'
import { isCurrentItem, onPlayerEvent, type ItemRequest } from '@/store/player'
import { incrementCount, formatCount } from '@/utils/numbers'

interface StudyStatus {
  /** How many users have studied the lesson. */
  count?: number
  /** Whether this user has studied it. */
  isStudied?: unknown
}

/**
 * How many users have studied a lesson, and whether this user has. Both start with what the server says (`getStatus`).
 * When the lesson gets into the player, the user is counted, and when it has played to its end, the user has studied
 * it.
 */
export function useStudyCount(getItem: () => ItemRequest, getStatus: () => StudyStatus) {
  /** From 10,000 on, a rounded text such as `1.2万`. */
  const studyCount = ref<number | string>(0)
  const isStudied = ref(false)

  watchEffect(() => {
    const { count, isStudied: wasStudied } = getStatus()
    studyCount.value = formatCount(count ?? 0)
    isStudied.value = Boolean(wasStudied)
  })
  watch(
    () => isCurrentItem(getItem()),
    (isCurrent) => {
      if (isCurrent) studyCount.value = incrementCount(studyCount.value)
    },
  )
  onScopeDispose(
    onPlayerEvent(({ type }) => {
      if (type === 'ended' && isCurrentItem(getItem())) isStudied.value = true
    }),
  )
  return { studyCount, isStudied }
}
