import { onScopeDispose } from 'vue'
import { ITEM_TYPE } from '@/apis/records/player'
import { onPlayerEvent, type Item, type ItemId, type PlayerEvent } from '@/store/player'

/** A lesson of the class programme, as one student takes it. */
export interface StudentLesson {
  resourceId: ItemId
  contentId: ItemId
  activityId: ItemId
  studentId: ItemId
}

export interface MediaProgress {
  /** `START` is also sent when the user goes on after a pause. */
  state: 'START' | 'PLAYING' | 'PAUSED' | 'ENDED'
  /** In seconds. */
  position: number
}

const STATE_BY_EVENT: Partial<Record<PlayerEvent['type'], MediaProgress['state']>> = {
  play: 'START',
  time: 'PLAYING',
  pause: 'PAUSED',
  ended: 'ENDED',
}

/**
 * Calls `report` when the audio player starts, pauses or ends the lesson that `getLesson` returns, and repeatedly while
 * the lesson plays. Reports nothing while `getLesson` returns `undefined`.
 */
export function useMediaProgress(
  getLesson: () => StudentLesson | undefined,
  report: (progress: MediaProgress) => void,
) {
  const stopListening = onPlayerEvent(({ type, item, position, duration }) => {
    const state = STATE_BY_EVENT[type]
    const lesson = getLesson()
    if (!state || !lesson || !isItemOfLesson(item, lesson)) return
    // At the end, the full duration is reported, because the player's last position may be a little less.
    report({ state, position: type === 'ended' ? duration : position })
  })
  onScopeDispose(stopListening)
}

function isItemOfLesson(item: Item, { resourceId, contentId, activityId, studentId }: StudentLesson): boolean {
  // Lessons of practical classes can have the same type, but their `contentId` is 0.
  const isProgrammeLesson = item.type === ITEM_TYPE.CLASS_LESSON && item.contentId > 0
  return (
    isProgrammeLesson &&
    isSameId(item.id, resourceId) &&
    isSameId(item.contentId, contentId) &&
    isSameId(item.activityId, activityId) &&
    isSameId(item.studentId, studentId)
  )
}

/** Ids from the server may be numbers, while those from a page's query are strings. */
const isSameId = (a: ItemId, b: ItemId) => Number(a) === Number(b)
