import { watch } from 'vue'
import { isRefusal, required } from '@/apis/http'
import { useLater, useRecord } from '@/habits'
import { switchTab } from '@/navigation'
import type { DetailKind, Opened, Shelved } from './kinds/kind'
import { useTurnAway } from './useTurnAway'

/** A lesson's record. One that was withdrawn says so and leads home; a lost network never does. */
export function useLessonRecord<R extends Shelved>(kind: DetailKind<R>, opened: Opened<R>, now?: boolean) {
  const later = useLater()
  const turnAway = useTurnAway()
  const leave = () => later(kind.withdrawn.ms, () => switchTab('pages/index/Index'))

  const record = useRecord(
    async () => {
      const found = required(await kind.load(opened))
      const hindrance = kind.hindrance?.(found) ?? (found.shelves ? undefined : kind.withdrawn)
      if (hindrance) throw turnAway(hindrance)
      return found
    },
    { now },
  )
  watch(record.failure, (failure) => {
    if (isRefusal(failure) && kind.leavesOn?.(failure.code!)) leave()
  })
  return record
}
