/**
 * The phases of a recording's playback, and which event leads from one to another.
 *
 * Android's player may fail in the middle of a recording, or jump back to the start by itself, which is called a reset.
 * Then a recovery begins: the app replaces the player with a new one, which continues at the same position. On other
 * systems, the same player continues with the fallback: a copy of the recording in the object store (OSS).
 */

import type { ReplayState } from './state'

export type PlaybackPhase =
  /** The video plays or is paused, as the user wants. */
  | 'normal'
  /** Android's player has jumped to the start. The app pauses it until it is clear whether a seek was the reason. */
  | 'checkingReset'
  /** Recovery: the new player is loading. */
  | 'loadingPlayer'
  /** Recovery: the new player plays without sound, to show whether it has really reached the old position. */
  | 'preroll'
  /** Recovery: the new player has reached the old position. It takes over as soon as the page is visible. */
  | 'ready'
  /** Recovery: there is nothing left to try. The user sees a button to try again. */
  | 'failed'
  /** Not on Android: the player has switched to the fallback, and hasn't reached the old position yet. */
  | 'resumingFallback'

export type PlaybackEvent =
  /** Android's player reports that it is at the start, although the user hasn't moved it there. */
  | 'jumpedToStart'
  /** The jump wasn't a reset: the player has returned to the old position, or has reported that the jump was a seek. */
  | 'resetRuledOut'
  /** A new player replaces the current one, which has failed or has jumped to the start by itself. */
  | 'recoveryStarted'
  /** The new player has had time to load, and starts to play without sound. */
  | 'prerollStarted'
  /** The new player is at the old position. */
  | 'positionReached'
  /** The user sees the new player. */
  | 'recoveryFinished'
  /** The new player has failed as well, and there is no other URL to try. */
  | 'recoveryFailed'
  /** Not on Android: the player has failed and gets the URL of the fallback. */
  | 'fallbackStarted'
  /** Not on Android: the fallback has reached the old position. */
  | 'fallbackResumed'
  /** The user has chosen another position, so the old one no longer matters. */
  | 'userSeeked'

type Transitions = Partial<Record<PlaybackEvent, PlaybackPhase>>

/** A recovery can start again or fail in each of its phases, and right after the check for a reset. */
const RECOVERY_TRANSITIONS: Transitions = { recoveryStarted: 'loadingPlayer', recoveryFailed: 'failed' }

/** The phase that follows each event. An event that isn't listed for the current phase changes nothing. */
const TRANSITIONS: Record<PlaybackPhase, Transitions> = {
  normal: { jumpedToStart: 'checkingReset', recoveryStarted: 'loadingPlayer', fallbackStarted: 'resumingFallback' },
  checkingReset: { ...RECOVERY_TRANSITIONS, resetRuledOut: 'normal', userSeeked: 'normal' },
  // There is no preroll if the player starts at the right position by itself.
  loadingPlayer: { ...RECOVERY_TRANSITIONS, prerollStarted: 'preroll', positionReached: 'ready' },
  preroll: { ...RECOVERY_TRANSITIONS, positionReached: 'ready' },
  ready: { ...RECOVERY_TRANSITIONS, recoveryFinished: 'normal' },
  failed: { recoveryStarted: 'loadingPlayer' },
  resumingFallback: { fallbackResumed: 'normal', userSeeked: 'normal' },
}

/** Changes to the phase that follows the event. Does nothing if the current phase doesn't expect the event. */
export function changePhase(state: ReplayState, event: PlaybackEvent) {
  const nextPhase = TRANSITIONS[state.phase][event]
  if (nextPhase) state.phase = nextPhase
}

const PHASES_CONTROLLED_BY_USER: PlaybackPhase[] = ['normal', 'resumingFallback']

/**
 * Whether the app decides when the player plays: during a recovery, and during the check for a reset. The player's
 * events then don't show what the user wants.
 */
export const isPlayerControlledByApp = ({ phase }: ReplayState) => !PHASES_CONTROLLED_BY_USER.includes(phase)
