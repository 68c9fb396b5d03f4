import { reactive } from 'vue'
import { PLAY_TYPE } from '@/apis/records/live'
import type { LiveReplayDiagnostics } from '../diagnostics/recorder'
import { resolveFallbackPlaybackUrl, resolveReplayPlayType } from './values'

/** What the parts of a replay share. Positions are seconds. */

export interface Player {
  play(): void
  pause(): void
  seek(seconds: number): void
  setRate(rate: number): void
}

/** A fresh player on its way to where the last one broke off. */
export interface Recovery {
  target: number
  /** Plays on when it is there. */
  resume: boolean
  ready?: boolean
  failed?: boolean
  /** It was sent to the target and plays without sound, to see whether it really is there. */
  preroll?: boolean
  /** Near the target during the preroll: where a seek ended, and the progress before. */
  seekPosition?: number
  lastPosition?: number
}

export const FIRST_PLAYER = 'replayVideo'

export const createReplayState = () =>
  reactive({
    /** A new id gives a new player. */
    videoId: FIRST_PLAYER,
    playbackUrl: '',
    ossUrl: '',
    fallbackStartTime: undefined as number | undefined,
    androidRecovery: undefined as Recovery | undefined,
    currentSpeed: 1,
    isFullscreen: false,
    /** The last position that can be believed. */
    videoCurrent: 0,
    duration: 0,
    /** The question about mobile data is open. */
    networkModal: false,
    playRequested: true,
    hidden: false,
    unloaded: false,
  })
export type ReplayState = ReturnType<typeof createReplayState>

export interface Replay {
  state: ReplayState
  android: boolean
  /** The one of the present `videoId`, once it is drawn. */
  player(): Player | undefined
  /** Asks for the present address anew, before a member's own retry: the server signs it for a while only. */
  renew?(): Promise<unknown>
  recorder?: LiveReplayDiagnostics
}

export const playTypeOf = ({ playbackUrl, ossUrl }: ReplayState) => resolveReplayPlayType(playbackUrl, ossUrl)
export const playsCopy = (state: ReplayState) => playTypeOf(state) === PLAY_TYPE.OBJECT_STORE
export const fallbackOf = ({ playbackUrl, ossUrl }: ReplayState) => resolveFallbackPlaybackUrl(playbackUrl, ossUrl)

/** Players land on a key frame, not on the very second. */
export const NEAR = 1.5
export const isNear = (one: number, other: number) => Math.abs(one - other) <= NEAR
