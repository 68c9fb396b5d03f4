/**
 * On systems other than Android, the player continues after an error with the copy of the recording in the object store
 * (OSS).
 */

import { changePhase } from './playbackPhases'
import { getUnusedOssUrl } from './playbackUrls'
import type { ReplayState } from './state'

/** Makes the player continue with the copy. Returns false if there is none, or if it is the copy that has failed. */
export function switchToOssCopy(state: ReplayState): boolean {
  const ossUrl = getUnusedOssUrl(state)
  if (!ossUrl) return false
  changePhase(state, 'fallbackStarted')
  state.fallbackStartTime = state.videoCurrent
  state.playbackUrl = ossUrl
  return true
}

/**
 * Call this with the position of every progress event. Returns false for the positions at the start of the copy, which
 * the player reports before it has reached the old position.
 */
export function acceptPositionAfterSwitch(state: ReplayState, position: number): boolean {
  if (state.phase !== 'resumingFallback') return true
  const { fallbackStartTime = 0 } = state
  if (position < fallbackStartTime) return false
  changePhase(state, 'fallbackResumed')
  return true
}
