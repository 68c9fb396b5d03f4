import type { Item } from './state'

/** What happens to an item in the player. The reports to the server depend on these events, and so do some pages. */
export interface PlayerEvent {
  /**
   * - `started`: the item plays for the first time since the user chose it.
   * - `play`, `time`, `pause`, `ended`: as an audio element fires them.
   * - `itemChanged`, `listEnded`, `playerClosed`: the item has stopped for this reason. One of them comes for each
   *   stretch of listening, so that its time can be reported once.
   */
  type: 'started' | 'play' | 'time' | 'pause' | 'ended' | 'itemChanged' | 'listEnded' | 'playerClosed'
  item: Item
  /** In seconds, like `duration`. */
  position: number
  duration: number
  wasPlayedToEnd: boolean
}

type Listener = (event: PlayerEvent) => void
const listeners = new Set<Listener>()

/** Returns a function that removes the listener. */
export function onPlayerEvent(listener: Listener): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export function emitPlayerEvent(event: PlayerEvent) {
  listeners.forEach((listener) => listener(event))
}
