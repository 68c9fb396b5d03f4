import { watch } from 'vue'
import { getTopicDetail } from '@/apis/practice'
import type { VideoOrArticle } from '@/apis/records/practice'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { useRequest } from '@/composables'

/** A topic is a video or an illustrated text. These are the server's numbers for the two types. */
export const TOPIC_TYPE = { VIDEO: 0, IMG_TEXT: 2 } as const
type TopicType = (typeof TOPIC_TYPE)[keyof typeof TOPIC_TYPE]

interface TopicCallbacks {
  /** Runs only once, even if the topic is loaded again later. */
  onLoad(topic: VideoOrArticle): void
  /** Runs if loading fails while there is no topic. If a later `reload` fails, the older topic stays on screen. */
  onError(error: unknown): void
}

/** Loads the topic of a lesson. `reload` fetches new URLs of its files, because the URLs expire. */
export function useTopic(
  type: TopicType,
  { resourceId, activityId, scheduleId }: ZarvicRouteScope,
  { onLoad, onError }: TopicCallbacks,
) {
  const { data, error, reload } = useRequest(async () => {
    const topic = await getTopicDetail({
      id: resourceId,
      type,
      activityId,
      scheduleId: scheduleId || undefined, // The id is 0 if the link has none.
    })
    const isConfigured = topic?.origUrl || topic?.title || topic?.content
    return isConfigured ? topic : null // `useRequest` treats `null` as an error.
  })
  watch(error, (newError) => {
    if (newError && !data.value) onError(newError)
  })
  // `data` stays `undefined` after an error, so its first change is always the loaded topic.
  watch(data, (loadedTopic) => onLoad(loadedTopic!), { once: true })
  return { topic: data, reload }
}
