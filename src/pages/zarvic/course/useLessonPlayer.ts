import { watch } from 'vue'
import { ITEM_TYPE } from '@/apis/records/player'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { onUnload, topPage } from '@/navigation'
import { closePlayer, isCurrentItem, pause, playRecording, player, seek, type Recording } from '@/store/player'
import { TOPIC_TYPE } from './useTopic'

type LessonRecording = Pick<Recording, 'src' | 'title' | 'duration' | 'cover' | 'fetchNewSrc'>

/**
 * Where each student was in a recording when its lesson was closed, in seconds. Several members of a family may log in
 * on the same phone.
 */
const lastPositions = new Map<string, number>()

/**
 * Plays the recording of an illustrated text in the app's audio player. Only the page of the lesson can report to the
 * server how the student listens. So the recording pauses when another page covers the lesson, and the player closes
 * together with the page.
 */
export function useLessonPlayer({ resourceId, contentId, activityId, studentId }: ZarvicRouteScope) {
  const positionKey = `${studentId}:${contentId}`
  const itemKey = { id: resourceId, type: ITEM_TYPE.CLASS_LESSON, contentId }
  // Several content items may have the same recording, and `isCurrentItem` doesn't compare the `contentId`.
  const isInPlayer = () => isCurrentItem(itemKey) && player.item?.contentId === contentId

  watch(topPage, () => {
    if (isInPlayer()) pause() // Also runs when the student returns, but then the recording is already paused.
  })
  onUnload(() => {
    if (!isInPlayer()) return
    lastPositions.set(positionKey, player.ended ? 0 : player.position)
    closePlayer()
  })

  /** Starts the recording where the student left off, or resumes it after a pause. */
  function play(recording: LessonRecording) {
    const isStarting = !isInPlayer()
    playRecording({
      ...recording,
      ...itemKey,
      activityId,
      studentId,
      column: 'Velmora', // The lock screen shows this below the title.
      practicalApiType: TOPIC_TYPE.IMG_TEXT, // The server expects this type with the listening time.
    })
    if (isStarting) seek(lastPositions.get(positionKey) ?? 0)
  }
  return { itemKey, play }
}
