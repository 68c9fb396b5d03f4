/** The state of a replay, which all of its parts read and change. All positions are in seconds. */

import { reactive } from 'vue'
import type { LiveReplayDiagnostics } from '../diagnostics/recorder'
import type { PlaybackPhase } from './playbackPhases'

export const FIRST_VIDEO_ID = 'replayVideo'

/** A seek may end this far from the requested position, because players prefer to start at a key frame. */
export const SEEK_TOLERANCE_SECONDS = 1.5
export const isNear = (position: number, otherPosition: number) =>
  Math.abs(position - otherPosition) <= SEEK_TOLERANCE_SECONDS

/**
 * A player that jumps to the start from an earlier position than this needs no repair: the user hardly loses anything.
 */
export const MIN_RESET_POSITION_SECONDS = 5

export interface Player {
  play(): void
  pause(): void
  seek(seconds: number): void
  setRate(rate: number): void
}

/** Where the video has to continue after an error. */
export interface ResumePoint {
  /** The position. */
  target: number
  /** Whether the video plays there. Otherwise it is paused. */
  resume: boolean
}

/** The attempt to replace a player that has failed. `ReplayState.phase` says how far it has got. */
interface AndroidRecovery extends ResumePoint {
  /** Where a seek of the new player has ended, if that was near the target. */
  seekPosition?: number
  /** The latest position near the target at which the new player has reported progress. */
  lastPosition?: number
}

export interface ReplayState {
  /** Change this only with `changePhase`. */
  phase: PlaybackPhase
  /** Set during a recovery, and after it has failed. */
  androidRecovery?: AndroidRecovery
  /** The page creates a new player for each new id. */
  videoId: string
  /** The URL that is playing. */
  playbackUrl: string
  /** The URL of the copy in the object store (OSS). Empty if there is none. */
  ossUrl: string
  /** Where the next player or the next URL starts. A new player starts there even if it gets the same URL. */
  fallbackStartTime?: number
  currentSpeed: number
  isFullscreen: boolean
  /** The last position that was accepted. After an error, players may report wrong ones. */
  videoCurrent: number
  duration: number
  /** Whether the warning about mobile data is open. */
  networkModal: boolean
  /** Whether the user wants the video to play, even if it can't at the moment. */
  isPlayRequested: boolean
  /** Another page covers this one, or the app is in the background. */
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
    currentSpeed: 1,
    isFullscreen: false,
    videoCurrent: 0,
    duration: 0,
    networkModal: false,
    isPlayRequested: true,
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
