import type { Item } from './state'

/**
 * What happens to an item, for reports and for pages that follow the playing.
 * - `started`: heard for the first time since it was chosen.
 * - `play`, `time`, `pause`, `ended`: as the sound goes.
 * - `left`, `over`, `closed`: one stop each, with all that was listened: another item came, the list ended, the member closed the player.
 */
export interface Moment {
  what: 'started' | 'play' | 'time' | 'pause' | 'ended' | 'left' | 'over' | 'closed'
  item: Item
  /** Seconds. */
  position: number
  duration: number
  /** It was played to its end. */
  whole: boolean
}

const listeners = new Set<(moment: Moment) => void>()

export function onMoment(heard: (moment: Moment) => void): () => void {
  listeners.add(heard)
  return () => listeners.delete(heard)
}
export const tellMoment = (moment: Moment) => {
  listeners.forEach((heard) => heard(moment))
}
