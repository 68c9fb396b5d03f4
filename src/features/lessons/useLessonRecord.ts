import { watch } from 'vue'
import { RequestError, required } from '@/apis/http'
import { useLater, useRecord } from '@/habits'
import { switchTab } from '@/navigation'
import { toast } from '@/platform/feedback'
import type { DetailKind, Opened, Shelved } from './kinds/kind'

/** A lesson's record. One that was withdrawn says so and leads home; a lost network never does. */
export function useLessonRecord<R extends Shelved>(kind: DetailKind<R>, opened: Opened<R>, now?: boolean) {
  const later = useLater()
  const { words, ms } = kind.withdrawn
  const leave = () => later(ms, () => switchTab('pages/index/Index'))

  const record = useRecord(
    async () => {
      const found = required(await kind.load(opened))
      if (found.shelves) return found
      toast(words)
      leave()
      throw new RequestError(words, { told: true })
    },
    { now },
  )
  watch(record.failure, (failure) => {
    if (failure?.code !== undefined && !failure.handled && kind.leavesOn?.(failure.code)) leave()
  })
  return record
}
