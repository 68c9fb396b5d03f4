/** The state of a replay, which all of its parts read and change. All positions are in seconds. */

import { reactive } from 'vue'
import type { LiveReplayDiagnostics } from '../diagnostics/recorder'
import type { PlaybackPhase } from './playbackPhases'

/** The id of the first player. Later ones have a number behind it. */
export const FIRST_VIDEO_ID = 'replayVideo'

export interface Player {
  play(): void
  pause(): void
  seek(seconds: number): void
  setRate(rate: number): void
}

/** Where and how the video has to continue after an error. */
export interface ResumePoint {
  target: number
  /** Whether the video should play from there. Otherwise it stays paused. */
  resume: boolean
}

/** The source of a new player: the current URL (`same`), or the copy of the recording in the object store (`oss`). */
export type RecoverySource = 'same' | 'oss'

/** The attempt to replace a player that has failed. `ReplayState.phase` says how far it has got. */
interface AndroidRecovery extends ResumePoint {
  /** The position after the seek of the new player. Missing if the seek has missed the target. */
  seekPosition?: number
  /** The latest position near the target at which the new player has reported progress. */
  lastPosition?: number
}

export interface ReplayState {
  // What plays. After an error, the error handling changes these fields.

  /** Only `changePhase` may change this. */
  phase: PlaybackPhase
  /** Set during a recovery, and after it has failed. */
  androidRecovery?: AndroidRecovery
  /** The page creates a new player for each new id. */
  videoId: string
  /** The URL that is playing. */
  playbackUrl: string
  /** The URL of the copy in the object store (OSS). Empty if there is none. */
  ossUrl: string
  /** Where the next player or the next URL starts. Missing until the first error. */
  fallbackStartTime?: number

  // Where the video is.

  /** What the player last reported, or where the user has moved the video. Wrong reports after an error don't count. */
  videoCurrent: number
  duration: number

  // What the user has chosen.

  /** The playback rate. */
  currentSpeed: number
  isFullscreen: boolean
  /** Whether the user wants the video to play, even if it can't at the moment. */
  isPlayRequested: boolean

  // The page.

  /** Whether the warning about mobile data is open. */
  networkModal: boolean
  /** Whether another page covers this one, or the app is in the background. */
  isPageHidden: boolean
  isPageClosed: boolean
}

export const createReplayState = (): ReplayState =>
  reactive({
    phase: 'normal',
    androidRecovery: undefined,
    videoId: FIRST_VIDEO_ID,
    playbackUrl: '',
    ossUrl: '',
    fallbackStartTime: undefined,
    videoCurrent: 0,
    duration: 0,
    currentSpeed: 1,
    isFullscreen: false,
    isPlayRequested: true, // A replay starts to play as soon as it is loaded.
    networkModal: false,
    isPageHidden: false,
    isPageClosed: false,
  })

/** What the parts of a replay get when they are created. */
export interface Replay {
  state: ReplayState
  isAndroid: boolean
  /** Returns the player with the current `videoId`, or `undefined` until it is rendered. */
  getPlayer(): Player | undefined
  /** Requests new URLs from the server, because signed URLs expire. */
  refreshUrls?(): Promise<unknown>
  /** Records what happens, for the diagnostics. Missing if they are off. */
  recorder?: LiveReplayDiagnostics
}
