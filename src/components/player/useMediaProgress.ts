import { onScopeDispose } from 'vue'
import { ITEM_TYPE } from '@/apis/records/player'
import { onPlayerEvent, type Item, type ItemId, type PlayerEvent } from '@/store/player'

/** Identifies a content of the branded programme, as one student studies it. */
export interface PlaybackScope {
  resourceId: ItemId
  contentId: ItemId
  activityId: ItemId
  studentId: ItemId
}

export interface MediaProgress {
  state: 'START' | 'PLAYING' | 'PAUSED' | 'ENDED'
  /** In seconds. */
  position: number
}

const STATES: Partial<Record<PlayerEvent['type'], MediaProgress['state']>> = {
  play: 'START',
  time: 'PLAYING',
  pause: 'PAUSED',
  ended: 'ENDED',
}

/**
 * Calls `report` when the audio player starts, pauses or ends one lesson, and while it plays. `getScope` says which
 * lesson. Without a scope, nothing is reported.
 */
export function useMediaProgress(getScope: () => PlaybackScope | undefined, report: (progress: MediaProgress) => void) {
  const stopListening = onPlayerEvent(({ type, item, position, duration }) => {
    const state = STATES[type]
    const scope = getScope()
    if (!state || !scope || !isItemInScope(item, scope)) return
    report({ state, position: type === 'ended' ? duration : position })
  })
  onScopeDispose(stopListening)
}

function isItemInScope(item: Item, { resourceId, contentId, activityId, studentId }: PlaybackScope): boolean {
  if (item.type !== ITEM_TYPE.CLASS_LESSON || !(item.contentId > 0)) return false
  return (
    Number(resourceId) === item.id &&
    Number(contentId) === item.contentId &&
    Number(activityId) === Number(item.activityId) &&
    Number(studentId) === Number(item.studentId)
  )
}
