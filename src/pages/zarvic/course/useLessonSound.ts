import { watch } from 'vue'
import type { ZarvicRouteScope } from '@/features/programme/lookup'
import { onUnload, topPage } from '@/navigation'
import { closePlayer, isCurrent, pause, playRecording, player, seek, type Recording } from '@/store/player'
import { TOPIC_TYPE } from './useTopic'

/** The player's number for a class's lesson. */
const KIND = 11

/** Where each lesson's sound was left, by content. */
const places = new Map<number, number>()

/**
 * An illustrated lesson's sound on the app's player. Only its page can pause it and tells the server of it, so it sounds
 * nowhere else; while the phone is locked it goes on.
 */
export function useLessonSound({ resourceId: id, contentId, activityId, studentId }: ZarvicRouteScope) {
  const key = { id, type: KIND, contentId }
  const isOwn = () => isCurrent(key) && player.item?.contentId === contentId

  watch(topPage, () => isOwn() && pause())
  onUnload(() => {
    if (!isOwn()) return
    places.set(contentId, player.ended ? 0 : player.position)
    closePlayer()
  })

  return {
    key,
    play(sound: Pick<Recording, 'src' | 'title' | 'duration' | 'cover' | 'renew'>) {
      const anew = !isOwn()
      playRecording({
        ...sound,
        ...key,
        activityId,
        studentId,
        column: 'Velmora',
        practicalApiType: TOPIC_TYPE.IMG_TEXT,
      })
      if (anew) seek(places.get(contentId) ?? 0)
    },
  }
}
