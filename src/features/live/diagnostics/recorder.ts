import { nativeReplaySeekSeconds, type PlayerEvent } from '../replay/values'
import { createCheckpoint, MIN_POSITION_MS, SEEK_TOLERANCE_MS, type LiveReplayCheckpoint } from './checkpoint'
import { classifyLiveReplayError, readLiveReplayDevice, toMs, type Device } from './eventFields'
import { createJournal, msSince, type EventFields, type SourceName } from './journal'
import { flushLiveReplayUploads, resumeLiveReplayDiagnosticUploads } from './queue'
import { createStallDetection } from './stallDetection'

const MIN_REWIND_MS = 10_000
/** An error that is repeated within this time isn't recorded again. */
const REPEATED_ERROR_MS = 1500

export type LiveReplayDiagnostics = ReturnType<typeof createLiveReplayDiagnostics>

/** Resolves with a function that creates recorders. Reads the phone's model first, because every record contains it. */
export async function prepareRecorder() {
  const device = await readLiveReplayDevice()
  return (recordId: string) => createLiveReplayDiagnostics(recordId, device)
}

/**
 * Records what happens during one replay. The replay calls one of the returned functions for each event. They take positions
 * in seconds, while the records contain milliseconds.
 */
function createLiveReplayDiagnostics(recordId: string | number, device: Device = {}) {
  const createdAt = Date.now()
  const journal = createJournal(recordId, device)
  const { playerState, write, probe } = journal
  /** Set while a new player takes over after an error. */
  let checkpoint: LiveReplayCheckpoint | undefined
  let lastError: { key: string; at: number } | undefined
  let lastSeek: { seekMs?: number; at: number } | undefined

  /** Adds the position that the new player has to reach, if there is one. */
  const writeWithTarget = (event: string, fields?: EventFields) =>
    write(event, { targetMs: checkpoint?.targetMs, ...fields })

  const stallDetection = createStallDetection({
    onStall(msWithoutProgress) {
      writeWithTarget('stalled', { elapsedMs: msWithoutProgress })
      void probe('stalled')
    },
    onCheck: () => checkpoint?.checkTimeout(),
  })
  const { playback, isInterrupted } = stallDetection

  function startSource(name: SourceName, url: string) {
    journal.setSource(name, url)
    playback.isPlaying = true
    stallDetection.reset()
  }

  /** Records a jump to the start, or far back. */
  function checkForJump(previousMs: number, positionMs: number) {
    const isAtStart = positionMs <= SEEK_TOLERANCE_MS
    const isReset = isAtStart && previousMs >= MIN_POSITION_MS
    const isRewind = previousMs - positionMs >= MIN_REWIND_MS
    if (!isReset && !isRewind) return
    const seekFields = { seekMs: lastSeek?.seekMs, seekAgeMs: msSince(lastSeek?.at) }
    writeWithTarget(isAtStart ? 'position_reset' : 'position_rewound', { previousMs, ...seekFields })
    if (isAtStart) void probe('position_reset')
  }

  /** Records once for each source that the player reports positions before it knows the duration. */
  function writeUnreadyProgress(positionMs: number) {
    const { source } = playerState
    if (!source || source.sawUnreadyProgress) return
    source.sawUnreadyProgress = true
    write('native_progress_unready', { positionMs })
  }

  return {
    open(isOss: boolean, hasOss: boolean, url: string) {
      startSource(isOss ? 'oss' : 'tencent', url)
      write('source_opened', { hasOss, elapsedMs: msSince(createdAt) })
    },
    initError(error: unknown) {
      write('source_load_error', { ...classifyLiveReplayError(error), elapsedMs: msSince(createdAt) })
    },
    progress(position?: number, duration?: number) {
      const positionMs = toMs(position)
      const durationMs = toMs(duration)
      if (positionMs === undefined) return
      if (!durationMs) {
        writeUnreadyProgress(positionMs)
        return
      }

      const previousMs = playerState.positionMs
      playerState.positionMs = positionMs
      playerState.durationMs = durationMs
      if (previousMs !== undefined) checkForJump(previousMs, positionMs)
      if (positionMs !== previousMs) {
        if (isInterrupted()) {
          const interruptedAt = playback.bufferingSince ?? playback.lastProgressAt
          write('progress_after_stall', { elapsedMs: msSince(interruptedAt), previousMs })
        }
        stallDetection.reset()
      }
      const hasRecovered = checkpoint?.onProgress(positionMs)
      if (hasRecovered) checkpoint = undefined
    },

    /** `same`: the URL stays. `oss`: the copy in the object store continues. */
    startRecovery(target: number, url: string, kind: 'oss' | 'same') {
      const previousSource = journal.getSourceName()
      const previousMs = playerState.positionMs
      const sameSource = kind === 'same'
      const targetMs = toMs(target)
      startSource(sameSource ? previousSource : 'oss', url)
      playerState.positionMs = undefined
      playerState.durationMs = undefined
      lastSeek = undefined
      checkpoint = targetMs ? createCheckpoint(journal, targetMs, sameSource) : undefined
      writeWithTarget(sameSource ? 'same_source_recovery' : 'fallback_switch', { previousSource, previousMs })
    },
    recoverySeekAccepted(position: number, seekMethod: 'native_seek' | 'position') {
      if (!checkpoint) return
      const seekMs = toMs(position)
      checkpoint.onSeekAccepted(seekMs, seekMethod === 'native_seek')
      writeWithTarget('recovery_seek_accepted', { seekMs, seekMethod })
    },
    recoveryPreroll: () => writeWithTarget('recovery_preroll'),
    recoveryFailed: () => writeWithTarget('recovery_failed'),

    play() {
      playback.isPlaying = true
      playback.isPausedByApp = false
      if (!isInterrupted()) playback.lastProgressAt = Date.now()
      checkpoint?.onPlay()
      writeWithTarget('play', { elapsedMs: msSince(checkpoint?.startedAt) })
    },
    pause() {
      playback.isPlaying = false
      writeWithTarget('pause', { appPaused: playback.isPausedByApp })
    },
    ended() {
      playback.isPlaying = false
      write('ended')
    },
    waiting() {
      if (playback.bufferingSince !== undefined) return
      playback.bufferingSince = Date.now()
      writeWithTarget('waiting')
    },
    /** The warning about mobile data was shown, or the user has responded to it. */
    appPlaybackIntent(action: 'shown' | 'cancelled' | 'confirmed') {
      playback.isPausedByApp = action !== 'confirmed'
      write('network_prompt_action', { action })
    },
    rateChanged(rate: number) {
      const rateX100 = Math.round(rate * 100)
      const isValid = rate >= 0.25 && rate <= 4
      if (!isValid || rateX100 === playerState.rateX100) return
      playerState.rateX100 = rateX100
      write('playback_rate')
    },
    playerError(event: PlayerEvent, position: number) {
      const errorFields = classifyLiveReplayError(event)
      const key = JSON.stringify([journal.getSourceName(), errorFields])
      const isRepeated = lastError?.key === key && Date.now() - lastError.at < REPEATED_ERROR_MS
      if (isRepeated) return
      lastError = { key, at: Date.now() }
      writeWithTarget('player_error', {
        ...errorFields,
        checkpointMs: toMs(position),
        elapsedMs: msSince(playback.bufferingSince),
      })
      void probe('player_error')
    },
    /** The user jumps to a paragraph of the transcript. */
    seekRequested(target: number) {
      const seekMs = toMs(target)
      lastSeek = { seekMs, at: Date.now() }
      write('caption_seek', { seekMs })
    },
    seekComplete(event: PlayerEvent) {
      const seekMs = toMs(nativeReplaySeekSeconds(event))
      lastSeek = { seekMs, at: Date.now() }
      checkpoint?.onSeeked(seekMs)
      writeWithTarget('native_seek_complete', { seekMs, seekBeforePlay: checkpoint && !checkpoint.hasPlayed() })
    },

    show() {
      playback.isPageVisible = true
      stallDetection.reset()
      if (checkpoint) writeWithTarget('page_shown')
      resumeLiveReplayDiagnosticUploads()
    },
    hide() {
      playback.isPageVisible = false
      if (checkpoint || isInterrupted()) writeWithTarget('page_hidden')
      flushLiveReplayUploads()
    },
    close() {
      stallDetection.stop()
      journal.close()
      if (checkpoint || isInterrupted()) writeWithTarget('left_during_interruption')
      flushLiveReplayUploads()
    },
  }
}
