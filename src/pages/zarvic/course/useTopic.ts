import { watch } from 'vue'
import { publicityDetail } from '@/apis/practice'
import type { Topic } from '@/apis/records/practice'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { useRecord } from '@/habits'

export const TOPIC_TYPE = { VIDEO: 0, IMG_TEXT: 2 } as const

interface Outcomes {
  ready(topic: Topic): void
  failed(error: unknown): void
}

/** The film or the illustrated text of a lesson. */
export function useTopic(type: number, { resourceId, activityId, scheduleId }: ZarvicRouteScope, outcomes: Outcomes) {
  const { ready, failed } = outcomes
  const { data, failure, reload } = useRecord(async () => {
    const topic = await publicityDetail({ id: resourceId, type, activityId, scheduleId: scheduleId || undefined })
    // An answer with nothing to show fails like none.
    return topic?.origUrl || topic?.title || topic?.content ? topic : null
  })
  // Loaded again for new addresses only, which changes nothing for the page.
  watch(failure, (error) => error && !data.value && failed(error))
  watch(data, (topic) => topic && ready(topic), { once: true })
  return { topic: data, reload }
}
