/** Records what happens during a replay, so that its errors can be diagnosed. */

import { getSeekPosition, type PlayerEvent } from '../replay/playerEvents'
import { MIN_RESET_POSITION_MS, SEEK_TOLERANCE_MS } from '../replay/positions'
import type { RecoverySource } from '../replay/state'
import { createCheckpoint, type LiveReplayCheckpoint } from './checkpoint'
import { classifyLiveReplayError } from './errorFields'
import { msSince, readLiveReplayDevice, toMs, type Device } from './eventFields'
import type { EventName } from './events'
import { createJournal, type EventFields, type PlayerState, type SourceName } from './journal'
import { flushLiveReplayUploads, resumeLiveReplayDiagnosticUploads } from './queue'
import { createStallDetection } from './stallDetection'

/** A jump back by less than this isn't recorded, unless it leads to the start. */
const MIN_REWIND_MS = 10_000

/** An error that is repeated within this time isn't recorded again. */
const REPEATED_ERROR_WINDOW_MS = 1500
// Playback rates outside these limits are invalid, and aren't recorded.
const MIN_RATE = 0.25
const MAX_RATE = 4

export type LiveReplayDiagnostics = ReturnType<typeof createLiveReplayDiagnostics>

/**
 * Reads the phone's model once, because every record contains it. Resolves with a function that creates the recorder of
 * one replay.
 */
export async function prepareRecorder() {
  const device = await readLiveReplayDevice()
  return (recordingId: string) => createLiveReplayDiagnostics(recordingId, device)
}

/**
 * Creates the recorder of one replay. The replay calls the returned functions after something has happened: `pause`,
 * for example, after the player has paused. None of them affects the replay. `events.ts` explains the events that they
 * record. Positions are passed in seconds and recorded in milliseconds.
 */
function createLiveReplayDiagnostics(recordingId: string, device: Device) {
  const createdAt = Date.now()
  /** The journal adds these values to every record, so update them before you call `write`. */
  const playerState: PlayerState = {}
  const journal = createJournal(recordingId, device, playerState)
  const { write, probe } = journal
  /** Follows a recovery: set after an error, until a new player has continued from the position of the old one. */
  let checkpoint: LiveReplayCheckpoint | undefined
  let lastError: { key: string; at: number } | undefined
  let lastSeek: { seekMs?: number; at: number } | undefined
  let hasWrittenUnreadyProgress = false

  /**
   * Adds `targetMs` during a recovery: the position that the new player has to reach. The server only expects this
   * field for some events.
   */
  const writeWithTarget = (event: EventName, fields?: EventFields) =>
    write(event, { targetMs: checkpoint?.targetMs, ...fields })

  const stallDetection = createStallDetection({
    onStall(msWithoutProgress) {
      writeWithTarget('stalled', { elapsedMs: msWithoutProgress })
      void probe('stalled')
    },
    onTick: () => checkpoint?.checkTimeout(),
  })
  const { isInterrupted } = stallDetection

  function startSource(name: SourceName, url: string) {
    journal.setSource(name, url)
    hasWrittenUnreadyProgress = false
    stallDetection.onNewSource()
  }

  /** Records, once for each source, that the player reports positions before it knows the duration. */
  function writeUnreadyProgress(positionMs: number) {
    const hasSource = journal.getSourceName() !== 'none'
    if (!hasSource || hasWrittenUnreadyProgress) return
    hasWrittenUnreadyProgress = true
    write('native_progress_unready', { positionMs })
  }

  /** Records a jump to the start, or far back. The record contains the latest seek, which may be the reason. */
  function writeIfJumpedBack(previousMs: number, positionMs: number) {
    const isAtStart = positionMs <= SEEK_TOLERANCE_MS
    const isReset = isAtStart && previousMs >= MIN_RESET_POSITION_MS
    const isRewind = previousMs - positionMs >= MIN_REWIND_MS
    if (!isReset && !isRewind) return
    const seekFields = { seekMs: lastSeek?.seekMs, seekAgeMs: msSince(lastSeek?.at) }
    writeWithTarget(isAtStart ? 'position_reset' : 'position_rewound', { previousMs, ...seekFields })
    if (isAtStart) void probe('position_reset')
  }

  /** Records the end of an interruption, because the position has changed. */
  function endInterruption(previousMs: number | undefined) {
    if (isInterrupted()) {
      write('progress_after_stall', { elapsedMs: msSince(stallDetection.getInterruptedAt()), previousMs })
    }
    stallDetection.onProgress()
  }

  return {
    // The source

    /** The URLs of the recording are loaded. `isOss`: the copy in the object store plays. `hasOss`: there is a copy. */
    open({ url, isOss, hasOss }: { url: string; isOss: boolean; hasOss: boolean }) {
      startSource(isOss ? 'oss' : 'tencent', url)
      write('source_opened', { hasOss, elapsedMs: msSince(createdAt) })
    },
    /** The URLs of the recording couldn't be loaded. */
    initError(error: unknown) {
      write('source_load_error', { ...classifyLiveReplayError(error), elapsedMs: msSince(createdAt) })
    },

    // Recovery

    /** A new player replaces the current one. */
    startRecovery(targetSeconds: number, url: string, source: RecoverySource) {
      const previousSource = journal.getSourceName()
      const previousMs = playerState.positionMs
      const isSameSource = source === 'same'
      const targetMs = toMs(targetSeconds)
      startSource(isSameSource ? previousSource : 'oss', url)
      playerState.positionMs = undefined
      playerState.durationMs = undefined
      lastSeek = undefined
      // A new player is at the start anyway, so there is nothing to observe if that is the target.
      checkpoint = targetMs ? createCheckpoint(journal, targetMs, isSameSource) : undefined
      writeWithTarget(isSameSource ? 'same_source_recovery' : 'fallback_switch', { previousSource, previousMs })
    },
    /**
     * The replay considers the new player to be at the target, because of a "seeked" event or because of its progress.
     */
    recoverySeekAccepted(positionSeconds: number, seekMethod: 'native_seek' | 'position') {
      if (!checkpoint) return
      const seekMs = toMs(positionSeconds)
      checkpoint.onPositionAccepted(seekMs, seekMethod === 'native_seek')
      writeWithTarget('recovery_seek_accepted', { seekMs, seekMethod })
    },
    /** The new player starts to play at the target, still covered and without sound. */
    recoveryPreroll: () => writeWithTarget('recovery_preroll'),
    recoveryFailed: () => writeWithTarget('recovery_failed'),

    // Playback

    progress(positionSeconds?: number, durationSeconds?: number) {
      const positionMs = toMs(positionSeconds)
      const durationMs = toMs(durationSeconds)
      if (positionMs === undefined) return
      if (!durationMs) {
        writeUnreadyProgress(positionMs)
        return
      }

      const previousMs = playerState.positionMs
      playerState.positionMs = positionMs
      playerState.durationMs = durationMs
      if (previousMs !== undefined) writeIfJumpedBack(previousMs, positionMs)
      if (positionMs !== previousMs) endInterruption(previousMs)
      const hasRecovered = checkpoint?.onProgress(positionMs)
      if (hasRecovered) checkpoint = undefined
    },
    play() {
      stallDetection.onPlay()
      checkpoint?.onPlay()
      writeWithTarget('play', { elapsedMs: msSince(checkpoint?.startedAt) })
    },
    pause() {
      stallDetection.onPause()
      writeWithTarget('pause', { appPaused: stallDetection.isPausedByApp() })
    },
    ended() {
      stallDetection.onPause()
      write('ended')
    },
    waiting() {
      const wasWaiting = stallDetection.getBufferingSince() !== undefined
      if (wasWaiting) return
      stallDetection.onWaiting()
      writeWithTarget('waiting')
    },
    /** The warning about mobile data was shown, or the user has responded to it. */
    appPlaybackIntent(action: 'shown' | 'cancelled' | 'confirmed') {
      stallDetection.setPausedByApp(action !== 'confirmed')
      write('network_prompt_action', { action })
    },
    rateChanged(rate: number) {
      const rateX100 = Math.round(rate * 100)
      const isValid = rate >= MIN_RATE && rate <= MAX_RATE
      if (!isValid || rateX100 === playerState.rateX100) return
      playerState.rateX100 = rateX100
      write('playback_rate')
    },
    /** `acceptedSeconds` is the last position that the replay has accepted, which the server calls `checkpointMs`. */
    playerError(event: PlayerEvent, acceptedSeconds: number) {
      const errorFields = classifyLiveReplayError(event)
      const key = JSON.stringify([journal.getSourceName(), errorFields])
      const isRepeated = lastError?.key === key && Date.now() - lastError.at < REPEATED_ERROR_WINDOW_MS
      if (isRepeated) return
      lastError = { key, at: Date.now() }
      writeWithTarget('player_error', {
        ...errorFields,
        checkpointMs: toMs(acceptedSeconds),
        elapsedMs: msSince(stallDetection.getBufferingSince()),
      })
      void probe('player_error')
    },

    // Seeks

    /** The user jumps to a paragraph of the transcript. */
    seekRequested(targetSeconds: number) {
      const seekMs = toMs(targetSeconds)
      lastSeek = { seekMs, at: Date.now() }
      write('caption_seek', { seekMs })
    },
    /** The player has sent a "seeked" event. */
    seekComplete(event: PlayerEvent) {
      const seekMs = toMs(getSeekPosition(event))
      lastSeek = { seekMs, at: Date.now() }
      checkpoint?.onSeeked(seekMs)
      writeWithTarget('native_seek_complete', { seekMs, seekBeforePlay: checkpoint && !checkpoint.hasPlayed() })
    },

    // The page

    /** The page has become visible. */
    show() {
      stallDetection.onPageShow()
      if (checkpoint) writeWithTarget('page_shown')
      resumeLiveReplayDiagnosticUploads()
    },
    /** The page has been hidden. */
    hide() {
      if (checkpoint || isInterrupted()) writeWithTarget('page_hidden')
      stallDetection.onPageHide()
      flushLiveReplayUploads()
    },
    /** The page has been closed. */
    close() {
      if (checkpoint || isInterrupted()) writeWithTarget('left_during_interruption')
      stallDetection.stop()
      journal.stopWatchingNetwork()
      flushLiveReplayUploads()
    },
  }
}
