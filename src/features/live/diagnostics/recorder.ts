import { nativeReplaySeekSeconds, type PlayerEvent } from '../replay/values'
import { createCheckpoint, NEAR, WELL_ON, type LiveReplayCheckpoint } from './checkpoint'
import { createJournal, since, type EventFields, type SourceName } from './journal'
import { flushLiveReplayUploads, resumeLiveReplayDiagnosticUploads } from './queue'
import { classifyLiveReplayError, msOf, readLiveReplayDevice, type Device } from './readings'

const TICK_MS = 1000
const STALL_MS = 4000
const REWIND_MS = 10_000
const SAME_ERROR_MS = 1500

/** Watches one replay from its page's load to its end. It is told seconds, and writes milliseconds. */
function createLiveReplayDiagnostics(recordId: string | number, device: Device = {}) {
  const created = Date.now()
  const journal = createJournal(recordId, device)
  const { now, write, probe } = journal
  let checkpoint: LiveReplayCheckpoint | undefined
  let lastProgress = created
  let waitingSince: number | undefined
  let stalled = false
  let playing = false
  let visible = true
  /** The member was asked about mobile data, or refused it. */
  let appPaused = false
  let lastError: { kind: string; at: number } | undefined
  let lastSeek: { seekMs?: number; at: number } | undefined

  const withTarget = (event: string, fields?: EventFields) =>
    write(event, { targetMs: checkpoint?.targetMs, ...fields })
  const hangs = () => stalled || waitingSince !== undefined

  function resetStall() {
    lastProgress = Date.now()
    waitingSince = undefined
    stalled = false
  }

  function begin(name: SourceName, url: string) {
    journal.setSource(name, url)
    playing = true
    resetStall()
  }

  const watchdog = setInterval(() => {
    if (!visible || appPaused || (!playing && waitingSince === undefined)) return
    if (!stalled && Date.now() - lastProgress >= STALL_MS) {
      stalled = true
      withTarget('stalled', { elapsedMs: since(lastProgress) })
      void probe('stalled')
    }
    checkpoint?.tick()
  }, TICK_MS)

  function noteJump(previousMs: number, positionMs: number) {
    const atStart = positionMs <= NEAR
    if (!(atStart && previousMs >= WELL_ON) && previousMs - positionMs < REWIND_MS) return
    const seek = { seekMs: lastSeek?.seekMs, seekAgeMs: since(lastSeek?.at) }
    withTarget(atStart ? 'position_reset' : 'position_rewound', { previousMs, ...seek })
    if (atStart) void probe('position_reset')
  }

  function noteUnready(positionMs: number) {
    if (!now.source || now.source.sawUnreadyProgress) return
    now.source.sawUnreadyProgress = true
    write('native_progress_unready', { positionMs })
  }

  return {
    open(isOss: boolean, hasOss: boolean, url: string) {
      begin(isOss ? 'oss' : 'tencent', url)
      write('source_opened', { hasOss, elapsedMs: since(created) })
    },
    initError(error: unknown) {
      write('source_load_error', { ...classifyLiveReplayError(error), elapsedMs: since(created) })
    },
    progress(time?: number, duration?: number) {
      const positionMs = msOf(time)
      const durationMs = msOf(duration)
      if (positionMs === undefined) return
      if (!durationMs) return noteUnready(positionMs)
      const previousMs = now.positionMs
      Object.assign(now, { positionMs, durationMs })
      if (previousMs !== undefined) noteJump(previousMs, positionMs)
      if (positionMs !== previousMs) {
        if (hangs()) write('progress_after_stall', { elapsedMs: since(waitingSince ?? lastProgress), previousMs })
        resetStall()
      }
      if (checkpoint?.progress(positionMs)) checkpoint = undefined
    },

    startRecovery(target: number, url: string, kind: 'oss' | 'same') {
      const before = { previousSource: journal.sourceName(), previousMs: now.positionMs }
      const sameSource = kind === 'same'
      const targetMs = msOf(target)
      begin(sameSource ? before.previousSource : 'oss', url)
      now.positionMs = now.durationMs = lastSeek = undefined
      checkpoint = targetMs ? createCheckpoint(journal, targetMs, sameSource) : undefined
      withTarget(sameSource ? 'same_source_recovery' : 'fallback_switch', before)
    },
    recoverySeekAccepted(position: number, seekMethod: 'native_seek' | 'position') {
      if (!checkpoint) return
      checkpoint.accepted(msOf(position), seekMethod === 'native_seek')
      withTarget('recovery_seek_accepted', { seekMs: msOf(position), seekMethod })
    },
    recoveryPreroll: () => withTarget('recovery_preroll'),
    recoveryFailed: () => withTarget('recovery_failed'),

    play() {
      playing = true
      appPaused = false
      if (!hangs()) lastProgress = Date.now()
      checkpoint?.played()
      withTarget('play', { elapsedMs: since(checkpoint?.at) })
    },
    pause() {
      playing = false
      withTarget('pause', { appPaused })
    },
    ended() {
      playing = false
      write('ended')
    },
    waiting() {
      if (waitingSince !== undefined) return
      waitingSince = Date.now()
      withTarget('waiting')
    },
    appPlaybackIntent(action: 'shown' | 'cancelled' | 'confirmed') {
      appPaused = action !== 'confirmed'
      write('network_prompt_action', { action })
    },
    rateChanged(rate: number) {
      const rateX100 = Math.round(rate * 100)
      if (!(rate >= 0.25 && rate <= 4) || rateX100 === now.rateX100) return
      now.rateX100 = rateX100
      write('playback_rate')
    },
    playerError(event: PlayerEvent, position: number) {
      const fault = classifyLiveReplayError(event)
      const kind = JSON.stringify([journal.sourceName(), fault])
      if (lastError?.kind === kind && Date.now() - lastError.at < SAME_ERROR_MS) return
      lastError = { kind, at: Date.now() }
      withTarget('player_error', { ...fault, checkpointMs: msOf(position), elapsedMs: since(waitingSince) })
      void probe('player_error')
    },
    seekRequested(target: number) {
      lastSeek = { seekMs: msOf(target), at: Date.now() }
      write('caption_seek', { seekMs: lastSeek.seekMs })
    },
    seekComplete(event: PlayerEvent) {
      const seekMs = msOf(nativeReplaySeekSeconds(event))
      lastSeek = { seekMs, at: Date.now() }
      checkpoint?.sought(seekMs)
      withTarget('native_seek_complete', { seekMs, seekBeforePlay: checkpoint && !checkpoint.hasPlayed() })
    },

    show() {
      visible = true
      resetStall()
      if (checkpoint) withTarget('page_shown')
      resumeLiveReplayDiagnosticUploads()
    },
    hide() {
      visible = false
      if (checkpoint || hangs()) withTarget('page_hidden')
      flushLiveReplayUploads()
    },
    close() {
      clearInterval(watchdog)
      journal.close()
      if (checkpoint || hangs()) withTarget('left_during_interruption')
      flushLiveReplayUploads()
    },
  }
}
export type LiveReplayDiagnostics = ReturnType<typeof createLiveReplayDiagnostics>

/** Reads the phone first, so that even a recorder's first record names it. */
export async function prepareRecorder() {
  const device = await readLiveReplayDevice()
  return (recordId: string) => createLiveReplayDiagnostics(recordId, device)
}
