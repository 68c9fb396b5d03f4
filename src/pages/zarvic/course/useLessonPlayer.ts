import { watch } from 'vue'
import { ITEM_TYPE } from '@/apis/records/player'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { onUnload, topPage } from '@/navigation'
import { closePlayer, isCurrentItem, pause, playRecording, player, seek, type Recording } from '@/store/player'
import { TOPIC_TYPE } from './useTopic'

/** The positions at which the student has stopped listening, in seconds, by the id of the content item. */
const lastPositions = new Map<number, number>()

/**
 * Plays the recording of an illustrated text in the app's audio player. Only the page of the lesson can report to the
 * server how the student listens. So the recording pauses when another page covers the lesson, and the player closes
 * together with the page.
 */
export function useLessonPlayer({ resourceId: id, contentId, activityId, studentId }: ZarvicRouteScope) {
  const itemKey = { id, type: ITEM_TYPE.CLASS_LESSON, contentId }
  const isInPlayer = () => isCurrentItem(itemKey) && player.item?.contentId === contentId

  watch(topPage, () => {
    if (isInPlayer()) pause()
  })
  onUnload(() => {
    if (!isInPlayer()) return
    lastPositions.set(contentId, player.ended ? 0 : player.position)
    closePlayer()
  })

  return {
    itemKey,
    play(recording: Pick<Recording, 'src' | 'title' | 'duration' | 'cover' | 'fetchNewSrc'>) {
      const isStarting = !isInPlayer()
      playRecording({
        ...recording,
        ...itemKey,
        activityId,
        studentId,
        column: 'Velmora',
        practicalApiType: TOPIC_TYPE.IMG_TEXT,
      })
      if (isStarting) seek(lastPositions.get(contentId) ?? 0)
    },
  }
}
