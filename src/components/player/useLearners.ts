import { onScopeDispose, ref, watch, watchEffect } from 'vue'
import { isCurrent, onMoment, type Wanted } from '@/store/player'
import { oneMore, tenThousand } from '@/utils/numbers'

/** How many have studied a lesson, and whether the member has. Both follow the player until the server's next answer. */
export function useLearners(item: () => Wanted, answered: () => { count?: number; learned?: unknown }) {
  const learners = ref<number | string>(0)
  const learned = ref(false)

  watchEffect(() => {
    const found = answered()
    learners.value = tenThousand(found.count ?? 0)
    learned.value = Boolean(found.learned)
  })
  watch(
    () => isCurrent(item()),
    (current) => {
      if (current) learners.value = oneMore(learners.value)
    },
  )
  onScopeDispose(
    onMoment(({ what }) => {
      if (what === 'ended' && isCurrent(item())) learned.value = true
    }),
  )
  return { learners, learned }
}
