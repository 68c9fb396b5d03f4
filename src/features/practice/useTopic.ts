import { watch } from 'vue'
import { publicityDetail } from '@/apis/practice'
import type { Topic } from '@/apis/records/practice'
import { useRecord } from '@/habits'
import { setTitle, usePage } from '@/navigation'
import { storage } from '@/platform/storage'

export const TOPIC_TYPE = { VIDEO: 0, IMG_TEXT: 2 } as const

interface Asked {
  id: number
  type: number
  scheduleId?: number
  /** Also names the class that the practical class's home has stored. */
  useCachedClass?: boolean
}
interface Outcomes {
  ready(topic: Topic): void
  failed(error: unknown): void
}

/** A film or an illustrated text of the stored run. Its title becomes the page's. */
export function useTopic(asked: () => Asked, { ready, failed }: Outcomes) {
  const page = usePage()
  const { data, failure, reload } = useRecord(async () => {
    const { id, type, scheduleId, useCachedClass } = asked()
    const classId = useCachedClass ? storage.get<{ classId?: number }>('studyInfo')?.classId : undefined
    const topic = await publicityDetail({
      id,
      type,
      activityId: storage.get('activityId'),
      scheduleId: scheduleId || undefined,
      classId,
    })
    // An answer with nothing to show fails like none.
    return topic?.origUrl || topic?.title || topic?.content ? topic : null
  })
  watch(() => asked().id, reload)
  watch(failure, (error) => error && failed(error))
  watch(data, (topic) => {
    if (topic?.title) setTitle(topic.title, page)
    if (topic) ready(topic)
  })
  return data
}
