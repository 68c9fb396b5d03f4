import { reactive } from 'vue'
import { PLAYBACK_SOURCE } from '@/apis/records/live'
import type { LiveReplayDiagnostics } from '../diagnostics/recorder'
import type { PlaybackPhase } from './playbackPhases'
import { resolveFallbackPlaybackUrl, resolveReplayPlayType } from './values'

/**
 * What the parts of a replay share. All positions are in seconds.
 *
 * A recording has a URL at the meeting service, which is played first. Most recordings also have the URL of a copy in the object
 * store (OSS).
 */

export interface Player {
  play(): void
  pause(): void
  seek(seconds: number): void
  setRate(rate: number): void
}

/** Where the video continues after an error, and whether it plays then. */
export interface ResumePoint {
  target: number
  resume: boolean
}

/** A new player that replaces one that has failed. `phase` says how far it is. */
interface AndroidRecovery extends ResumePoint {
  /** Where the new player's seek has ended, if that is near the target. */
  seekPosition?: number
  /** The latest progress that the new player has reported near the target. */
  lastPosition?: number
}

export const FIRST_VIDEO_ID = 'replayVideo'

export type ReplayState = ReturnType<typeof createReplayState>
export const createReplayState = () =>
  reactive({
    /** Change this with `applyEvent` only. */
    phase: 'normal' as PlaybackPhase,
    /** Set during a recovery, and also after it has failed. */
    androidRecovery: undefined as AndroidRecovery | undefined,
    /** The page creates a new player for each new id. */
    videoId: FIRST_VIDEO_ID,
    /** The URL that the player plays. */
    playbackUrl: '',
    /** The URL of the copy in the object store. Empty if there is none. */
    ossUrl: '',
    /** Where a new player or a new source starts. */
    fallbackStartTime: undefined as number | undefined,
    currentSpeed: 1,
    isFullscreen: false,
    /** The last valid position. The player may report wrong ones after an error. */
    videoCurrent: 0,
    duration: 0,
    /** The warning about mobile data is shown. */
    networkModal: false,
    /** The user wants the video to play. */
    playRequested: true,
    /** The page is covered by another one, or the app is in the background. */
    hidden: false,
    /** The page was closed. */
    unloaded: false,
  })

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

export const getPlayType = ({ playbackUrl, ossUrl }: ReplayState) => resolveReplayPlayType(playbackUrl, ossUrl)
export const isPlayingOssCopy = (state: ReplayState) => getPlayType(state) === PLAYBACK_SOURCE.OBJECT_STORE
/** Returns the URL of the copy in the object store, unless there is none or it is already playing. */
export const getFallbackUrl = ({ playbackUrl, ossUrl }: ReplayState) => resolveFallbackPlaybackUrl(playbackUrl, ossUrl)

/** A player doesn't seek to the exact position, but to the nearest key frame. */
export const SEEK_TOLERANCE = 1.5
export const isNear = (position: number, otherPosition: number) => Math.abs(position - otherPosition) <= SEEK_TOLERANCE
