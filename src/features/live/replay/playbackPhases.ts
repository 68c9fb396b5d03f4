import type { ReplayState } from './state'

/**
 * The phases of a recording's playback, and what leads from one to another.
 *
 * Android's player may fail in the middle of a recording, or jump back to the start by itself. Then the app replaces it by a
 * new player, which continues at the same position: a recovery. On other systems, the same player continues with another
 * copy of the recording.
 */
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
  | 'prerollStarted'
  | 'positionReached'
  | 'recoveryFinished'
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

const playbackPhases: Record<PlaybackPhase, PhaseRules> = {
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

export function applyEvent(state: ReplayState, event: PlaybackEvent) {
  state.phase = playbackPhases[state.phase].transitions[event] ?? state.phase
}

export const isControlledByApp = ({ phase }: ReplayState) => playbackPhases[phase].isControlledByApp === true
