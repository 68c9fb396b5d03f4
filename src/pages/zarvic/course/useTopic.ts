import { watch } from 'vue'
import { publicityDetail } from '@/apis/practice'
import type { Topic } from '@/apis/records/practice'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { useRequest } from '@/composables'

/** The server's numbers for the types of topics. */
export const TOPIC_TYPE = { VIDEO: 0, IMG_TEXT: 2 } as const

interface TopicCallbacks {
  /** Runs once, also if the topic is loaded again later. */
  onLoad(topic: Topic): void
  onError(error: unknown): void
}

/** Loads the video or the illustrated text of a lesson. `reload` is for new addresses of the files, which expire. */
export function useTopic(
  type: number,
  { resourceId, activityId, scheduleId }: ZarvicRouteScope,
  { onLoad, onError }: TopicCallbacks,
) {
  const { data, error, reload } = useRequest(async () => {
    const topic = await publicityDetail({ id: resourceId, type, activityId, scheduleId: scheduleId || undefined })
    const hasContent = topic?.origUrl || topic?.title || topic?.content
    return hasContent ? topic : null // `useRequest` treats this as an error.
  })
  watch(error, (newError) => {
    if (newError && !data.value) onError(newError)
  })
  watch(
    data,
    (topic) => {
      if (topic) onLoad(topic)
    },
    { once: true },
  )
  return { topic: data, reload }
}
