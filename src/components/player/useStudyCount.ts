import { onScopeDispose, ref, watch, watchEffect } from 'vue'
import { isCurrentItem, onPlayerEvent, type ItemRequest } from '@/store/player'
import { incrementCount, tenThousand } from '@/utils/numbers'

interface StudyStatus {
  /** How many users have studied the lesson. */
  count?: number
  /** Whether this user has studied it. */
  isStudied?: unknown
}

/**
 * How many users have studied a lesson, and whether this user has. Starts with what the server says (`getStatus`) and
 * is brought up to date when the user plays the lesson.
 */
export function useStudyCount(getItem: () => ItemRequest, getStatus: () => StudyStatus) {
  const studyCount = ref<number | string>(0)
  const isStudied = ref(false)

  watchEffect(() => {
    const { count, isStudied: wasStudied } = getStatus()
    studyCount.value = tenThousand(count ?? 0)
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
