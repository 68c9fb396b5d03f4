/**
 * The phases of a recording's playback, and which event leads from one to another.
 *
 * Android's player may fail in the middle of a recording, or jump back to the start by itself, which is called a reset.
 * Then a recovery begins: the app replaces the player with a new one, which continues at the same position. On other
 * systems, the same player continues with another copy of the recording.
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
  /** Not on Android: the player has switched to the other copy, and hasn't reached the old position yet. */
  | 'resumingFallback'

export type PlaybackEvent =
  /** Android's player reports that it is at the start, although the user hasn't moved it there. */
  | 'jumpedToStart'
  /** The old position has come back, or a seek was the reason for the jump. */
  | 'jumpExplained'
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
  /** Not on Android: the player has failed and gets the URL of the other copy. */
  | 'fallbackStarted'
  /** Not on Android: the other copy has reached the old position, or the user has chosen another one. */
  | 'fallbackResumed'

interface PhaseRules {
  /** The phase that follows each event. An event that isn't listed changes nothing. */
  transitions: Partial<Record<PlaybackEvent, PlaybackPhase>>
  /** The app plays and pauses the player. So the player's events don't show what the user wants. */
  isControlledByApp?: true
}

const RECOVERY_TRANSITIONS = { recoveryStarted: 'loadingPlayer', recoveryFailed: 'failed' } as const

const PHASE_RULES: Record<PlaybackPhase, PhaseRules> = {
  normal: {
    transitions: {
      jumpedToStart: 'checkingReset',
      recoveryStarted: 'loadingPlayer',
      fallbackStarted: 'resumingFallback',
    },
  },
  checkingReset: {
    transitions: { ...RECOVERY_TRANSITIONS, jumpExplained: 'normal' },
    isControlledByApp: true,
  },
  loadingPlayer: {
    // There is no preroll if the player starts at the right position by itself.
    transitions: { ...RECOVERY_TRANSITIONS, prerollStarted: 'preroll', positionReached: 'ready' },
    isControlledByApp: true,
  },
  preroll: {
    transitions: { ...RECOVERY_TRANSITIONS, positionReached: 'ready' },
    isControlledByApp: true,
  },
  ready: {
    transitions: { ...RECOVERY_TRANSITIONS, recoveryFinished: 'normal' },
    isControlledByApp: true,
  },
  failed: {
    transitions: { recoveryStarted: 'loadingPlayer' },
    isControlledByApp: true,
  },
  resumingFallback: {
    transitions: { fallbackResumed: 'normal' },
  },
}

/** Changes to the phase that follows the event. Does nothing if the current phase doesn't expect the event. */
export function changePhase(state: ReplayState, event: PlaybackEvent) {
  const nextPhase = PHASE_RULES[state.phase].transitions[event]
  if (nextPhase) state.phase = nextPhase
}

export const isControlledByApp = ({ phase }: ReplayState) => PHASE_RULES[phase].isControlledByApp === true
