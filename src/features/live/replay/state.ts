import { reactive } from 'vue'
import { PLAY_TYPE } from '@/apis/records/live'
import type { LiveReplayDiagnostics } from '../diagnostics/recorder'
import { resolveFallbackPlaybackUrl, resolveReplayPlayType } from './values'

/** What the parts of a replay share. All positions are in seconds. */

export interface Player {
  play(): void
  pause(): void
  seek(seconds: number): void
  setRate(rate: number): void
}

/** On Android, a new player that replaces one that has failed. See `createRecovery`. */
export interface Recovery {
  /** The position at which the old player has failed. */
  target: number
  /** Whether to play once the recovery has finished. */
  resume: boolean
  /** The new player has reached the target. */
  ready?: boolean
  /** There is nothing left to try, except that the user retries. */
  failed?: boolean
  /** The new player was sent to the target and plays there without sound, which shows whether it has really arrived. */
  preroll?: boolean
  /** During the preroll: where a seek near the target has ended. */
  seekPosition?: number
  /** During the preroll: the previous progress event near the target. */
  lastPosition?: number
}

export const FIRST_VIDEO_ID = 'replayVideo'

export type ReplayState = ReturnType<typeof createReplayState>
export const createReplayState = () =>
  reactive({
    /** The page creates a new player for each new id. */
    videoId: FIRST_VIDEO_ID,
    /** What the player plays: the recording at the meeting service, or its copy in the object store (`ossUrl`). */
    playbackUrl: '',
    /** Empty if there is no copy. */
    ossUrl: '',
    /** Where a new player or a new source starts. */
    fallbackStartTime: undefined as number | undefined,
    androidRecovery: undefined as Recovery | undefined,
    currentSpeed: 1,
    isFullscreen: false,
    /** The last position that was accepted. After an error the player may report wrong ones. */
    videoCurrent: 0,
    duration: 0,
    /** The warning about mobile data is shown. */
    networkModal: false,
    /** The user wants the video to play. */
    playRequested: true,
    /** The page is covered by another one, or the app is in the background. */
    hidden: false,
    unloaded: false,
  })

export interface Replay {
  state: ReplayState
  isAndroid: boolean
  /** Returns the player with the current `videoId`, or nothing until it is rendered. */
  getPlayer(): Player | undefined
  /** Requests new URLs from the server, because signed URLs expire. */
  refreshUrls?(): Promise<unknown>
  recorder?: LiveReplayDiagnostics
}

export const getPlayType = ({ playbackUrl, ossUrl }: ReplayState) => resolveReplayPlayType(playbackUrl, ossUrl)
export const isPlayingOssCopy = (state: ReplayState) => getPlayType(state) === PLAY_TYPE.OBJECT_STORE
/** Returns the URL of the copy, unless there is none or it is already playing. */
export const getFallbackUrl = ({ playbackUrl, ossUrl }: ReplayState) => resolveFallbackPlaybackUrl(playbackUrl, ossUrl)

/** A player doesn't seek to the exact position, but to the nearest key frame. */
export const SEEK_TOLERANCE = 1.5
export const isNear = (position: number, otherPosition: number) => Math.abs(position - otherPosition) <= SEEK_TOLERANCE
