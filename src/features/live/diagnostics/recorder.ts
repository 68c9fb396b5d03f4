import { nativeReplaySeekSeconds, type PlayerEvent } from '../replay/playerEvents'
import { createCheckpoint, MIN_RESET_POSITION_MS, SEEK_TOLERANCE_MS, type LiveReplayCheckpoint } from './checkpoint'
import { classifyLiveReplayError, msSince, readLiveReplayDevice, toMs, type Device } from './eventFields'
import type { EventName } from './events'
import { createJournal, type EventFields, type PlayerState, type SourceName } from './journal'
import { flushLiveReplayUploads, resumeLiveReplayDiagnosticUploads } from './queue'
import { createStallDetection } from './stallDetection'

/** A jump back by less than this isn't recorded, unless it leads to the start. */
const MIN_REWIND_MS = 10_000
/** An error that is repeated within this time isn't recorded again. */
const REPEATED_ERROR_MS = 1500
// Other rates can't be right.
const MIN_RATE = 0.25
const MAX_RATE = 4

/** The recorder of one replay. */
export type LiveReplayDiagnostics = ReturnType<typeof createLiveReplayDiagnostics>

/** Resolves with a function that creates recorders. Reads the phone's model first, because every record contains it. */
export async function prepareRecorder() {
  const device = await readLiveReplayDevice()
  return (recordingId: string) => createLiveReplayDiagnostics(recordingId, device)
}

/**
 * Creates the recorder of one replay, which records what happens. The replay calls one of the returned functions for
 * each event. They take positions in seconds, while the records contain milliseconds.
 */
function createLiveReplayDiagnostics(recordingId: string, device: Device) {
  const createdAt = Date.now()
  const playerState: PlayerState = {}
  const journal = createJournal(recordingId, device, playerState)
  const { write, probe } = journal
  /** Set while a new player takes over after an error. */
  let checkpoint: LiveReplayCheckpoint | undefined
  let lastError: { key: string; at: number } | undefined
  let lastSeek: { seekMs?: number; at: number } | undefined
  let hasRecordedUnreadyProgress = false

  /** Adds the position that the new player has to reach, if there is one. */
  const writeWithTarget = (event: EventName, fields?: EventFields) =>
    write(event, { targetMs: checkpoint?.targetMs, ...fields })

  const stallDetection = createStallDetection({
    onStall(msWithoutProgress) {
      writeWithTarget('stalled', { elapsedMs: msWithoutProgress })
      void probe('stalled')
    },
    onCheck: () => checkpoint?.checkTimeout(),
  })
  const { isInterrupted } = stallDetection

  function startSource(name: SourceName, url: string) {
    journal.setSource(name, url)
    hasRecordedUnreadyProgress = false
    stallDetection.onNewSource()
  }

  /** Records a jump to the start, or far back. The latest seek shows whether the user has caused it. */
  function recordJumpBack(previousMs: number, positionMs: number) {
    const isAtStart = positionMs <= SEEK_TOLERANCE_MS
    const isReset = isAtStart && previousMs >= MIN_RESET_POSITION_MS
    const isRewind = previousMs - positionMs >= MIN_REWIND_MS
    if (!isReset && !isRewind) return
    const seekFields = { seekMs: lastSeek?.seekMs, seekAgeMs: msSince(lastSeek?.at) }
    writeWithTarget(isAtStart ? 'position_reset' : 'position_rewound', { previousMs, ...seekFields })
    if (isAtStart) void probe('position_reset')
  }

  /** Records once for each source that the player reports positions before it knows the duration. */
  function recordUnreadyProgress(positionMs: number) {
    const hasSource = journal.getSourceName() !== 'none'
    if (!hasSource || hasRecordedUnreadyProgress) return
    hasRecordedUnreadyProgress = true
    write('native_progress_unready', { positionMs })
  }

  return {
    open({ url, isOss, hasOss }: { url: string; isOss: boolean; hasOss: boolean }) {
      startSource(isOss ? 'oss' : 'tencent', url)
      write('source_opened', { hasOss, elapsedMs: msSince(createdAt) })
    },
    /** The URLs of the recording couldn't be loaded. */
    initError(error: unknown) {
      write('source_load_error', { ...classifyLiveReplayError(error), elapsedMs: msSince(createdAt) })
    },
    progress(position?: number, duration?: number) {
      const positionMs = toMs(position)
      const durationMs = toMs(duration)
      if (positionMs === undefined) return
      if (!durationMs) {
        recordUnreadyProgress(positionMs)
        return
      }

      const previousMs = playerState.positionMs
      playerState.positionMs = positionMs
      playerState.durationMs = durationMs
      if (previousMs !== undefined) recordJumpBack(previousMs, positionMs)
      if (positionMs !== previousMs) {
        if (isInterrupted()) {
          write('progress_after_stall', { elapsedMs: msSince(stallDetection.getInterruptedAt()), previousMs })
        }
        stallDetection.onProgress()
      }
      const hasRecovered = checkpoint?.onProgress(positionMs)
      if (hasRecovered) checkpoint = undefined
    },

    /** A new player replaces the current one. `same`: the URL stays. `oss`: the copy in the object store continues. */
    startRecovery(target: number, url: string, kind: 'oss' | 'same') {
      const previousSource = journal.getSourceName()
      const previousMs = playerState.positionMs
      const isSameSource = kind === 'same'
      const targetMs = toMs(target)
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
    recoverySeekAccepted(position: number, seekMethod: 'native_seek' | 'position') {
      if (!checkpoint) return
      const seekMs = toMs(position)
      checkpoint.onSeekAccepted(seekMs, seekMethod === 'native_seek')
      writeWithTarget('recovery_seek_accepted', { seekMs, seekMethod })
    },
    recoveryPreroll: () => writeWithTarget('recovery_preroll'),
    recoveryFailed: () => writeWithTarget('recovery_failed'),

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
    /** `position` is the last one that the replay has accepted. */
    playerError(event: PlayerEvent, position: number) {
      const errorFields = classifyLiveReplayError(event)
      const key = JSON.stringify([journal.getSourceName(), errorFields])
      const isRepeated = lastError?.key === key && Date.now() - lastError.at < REPEATED_ERROR_MS
      if (isRepeated) return
      lastError = { key, at: Date.now() }
      writeWithTarget('player_error', {
        ...errorFields,
        checkpointMs: toMs(position),
        elapsedMs: msSince(stallDetection.getBufferingSince()),
      })
      void probe('player_error')
    },
    /** The user jumps to a paragraph of the transcript. */
    seekRequested(target: number) {
      const seekMs = toMs(target)
      lastSeek = { seekMs, at: Date.now() }
      write('caption_seek', { seekMs })
    },
    /** The player has sent a "seeked" event. */
    seekComplete(event: PlayerEvent) {
      const seekMs = toMs(nativeReplaySeekSeconds(event))
      lastSeek = { seekMs, at: Date.now() }
      checkpoint?.onSeeked(seekMs)
      writeWithTarget('native_seek_complete', { seekMs, seekBeforePlay: checkpoint && !checkpoint.hasPlayed() })
    },

    /** The page is visible. */
    show() {
      stallDetection.onPageShow()
      if (checkpoint) writeWithTarget('page_shown')
      resumeLiveReplayDiagnosticUploads()
    },
    /** The page is hidden. */
    hide() {
      stallDetection.onPageHide()
      if (checkpoint || isInterrupted()) writeWithTarget('page_hidden')
      flushLiveReplayUploads()
    },
    /** The page is closed. */
    close() {
      stallDetection.stop()
      journal.stopWatchingNetwork()
      if (checkpoint || isInterrupted()) writeWithTarget('left_during_interruption')
      flushLiveReplayUploads()
    },
  }
}
