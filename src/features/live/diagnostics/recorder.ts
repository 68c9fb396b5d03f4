import { nativeReplaySeekSeconds, type PlayerEvent } from '../replay/values'
import { createCheckpoint, MIN_POSITION_MS, SEEK_TOLERANCE_MS, type LiveReplayCheckpoint } from './checkpoint'
import { classifyLiveReplayError, readLiveReplayDevice, toMs, type Device } from './eventFields'
import { createJournal, msSince, type EventFields, type SourceName } from './journal'
import { flushLiveReplayUploads, resumeLiveReplayDiagnosticUploads } from './queue'

const WATCHDOG_INTERVAL_MS = 1000
const STALL_TIMEOUT_MS = 4000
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
 * Records what happens during one replay. The replay calls an operation for each event. They take positions in seconds,
 * while the records contain milliseconds.
 */
function createLiveReplayDiagnostics(recordId: string | number, device: Device = {}) {
  const createdAt = Date.now()
  const journal = createJournal(recordId, device)
  const { playerState, write, probe } = journal
  /** The recovery that is running. */
  let checkpoint: LiveReplayCheckpoint | undefined
  let lastProgressAt = createdAt
  let bufferingSince: number | undefined
  let isStalled = false
  let isPlaying = false
  let isPageVisible = true
  /** The warning about mobile data is shown, or the user has cancelled there. */
  let isPausedByApp = false
  let lastError: { key: string; at: number } | undefined
  let lastSeek: { seekMs?: number; at: number } | undefined

  /** Adds the target of the running recovery. */
  const writeWithTarget = (event: string, fields?: EventFields) =>
    write(event, { targetMs: checkpoint?.targetMs, ...fields })
  const isInterrupted = () => isStalled || bufferingSince !== undefined

  function resetStall() {
    lastProgressAt = Date.now()
    bufferingSince = undefined
    isStalled = false
  }

  function startSource(name: SourceName, url: string) {
    journal.setSource(name, url)
    isPlaying = true
    resetStall()
  }

  const watchdog = setInterval(() => {
    const shouldProgress = isPlaying || bufferingSince !== undefined
    if (!isPageVisible || isPausedByApp || !shouldProgress) return
    if (!isStalled && Date.now() - lastProgressAt >= STALL_TIMEOUT_MS) {
      isStalled = true
      writeWithTarget('stalled', { elapsedMs: msSince(lastProgressAt) })
      void probe('stalled')
    }
    checkpoint?.checkTimeout()
  }, WATCHDOG_INTERVAL_MS)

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
        const { source } = playerState
        if (!source || source.sawUnreadyProgress) return
        source.sawUnreadyProgress = true
        write('native_progress_unready', { positionMs })
        return
      }

      const previousMs = playerState.positionMs
      playerState.positionMs = positionMs
      playerState.durationMs = durationMs
      if (previousMs !== undefined) checkForJump(previousMs, positionMs)
      if (positionMs !== previousMs) {
        if (isInterrupted()) {
          write('progress_after_stall', { elapsedMs: msSince(bufferingSince ?? lastProgressAt), previousMs })
        }
        resetStall()
      }
      const hasRecovered = checkpoint?.onProgress(positionMs)
      if (hasRecovered) checkpoint = undefined
    },

    /** `same`: the URL stays. `oss`: the copy in the object store continues. */
    startRecovery(target: number, url: string, kind: 'oss' | 'same') {
      const previousSource = journal.sourceName()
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
      isPlaying = true
      isPausedByApp = false
      if (!isInterrupted()) lastProgressAt = Date.now()
      checkpoint?.onPlay()
      writeWithTarget('play', { elapsedMs: msSince(checkpoint?.startedAt) })
    },
    pause() {
      isPlaying = false
      writeWithTarget('pause', { appPaused: isPausedByApp })
    },
    ended() {
      isPlaying = false
      write('ended')
    },
    waiting() {
      if (bufferingSince !== undefined) return
      bufferingSince = Date.now()
      writeWithTarget('waiting')
    },
    /** What happens to the warning about mobile data. */
    appPlaybackIntent(action: 'shown' | 'cancelled' | 'confirmed') {
      isPausedByApp = action !== 'confirmed'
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
      const key = JSON.stringify([journal.sourceName(), errorFields])
      if (lastError?.key === key && Date.now() - lastError.at < REPEATED_ERROR_MS) return
      lastError = { key, at: Date.now() }
      writeWithTarget('player_error', {
        ...errorFields,
        checkpointMs: toMs(position),
        elapsedMs: msSince(bufferingSince),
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
      isPageVisible = true
      resetStall()
      if (checkpoint) writeWithTarget('page_shown')
      resumeLiveReplayDiagnosticUploads()
    },
    hide() {
      isPageVisible = false
      if (checkpoint || isInterrupted()) writeWithTarget('page_hidden')
      flushLiveReplayUploads()
    },
    close() {
      clearInterval(watchdog)
      journal.close()
      if (checkpoint || isInterrupted()) writeWithTarget('left_during_interruption')
      flushLiveReplayUploads()
    },
  }
}
