/**
 * The player fetches one thing at a time: an item, or a new address for the recording of an item. When the user chooses
 * another item or closes the player, the fetch is aborted, and its result must be ignored.
 */

import type { ItemRequest } from './fetchItem'
import { player } from './state'

let abortController = new AbortController()
let isPaused = false

/**
 * Aborts the previous fetch. Returns a signal that aborts when the new one is canceled or replaced. Pages show
 * `pendingItem` as loading.
 */
export function beginFetch(pendingItem?: ItemRequest): AbortSignal {
  cancelFetch()
  player.pendingItem = pendingItem
  isPaused = false
  abortController = new AbortController()
  return abortController.signal
}

export function cancelFetch() {
  player.pendingItem = undefined
  abortController.abort()
}

/** Whether the user has paused while waiting for the result, so that it must not start to play. */
export const isFetchPaused = () => isPaused

export function setFetchPaused(newIsPaused: boolean) {
  isPaused = newIsPaused
}
