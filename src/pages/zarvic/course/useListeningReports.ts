import { onScopeDispose, ref } from 'vue'
import { recordZarvicMediaProgress } from '@/apis/programme'
import type { PlaybackReport } from '@/apis/records/programme'
import { getProgrammeErrorCode, ZarvicError } from '@/features/programme/errors'
import type { ZarvicRouteScope } from '@/features/programme/lookup'

/** While the recording plays, the player tells its position several times a second. The server needs it less often. */
const REPORT_INTERVAL_MS = 5000

/**
 * Reports to the server how the student listens to a lesson. The server decides when the student has listened long
 * enough. `onCompleted` runs when the recording has ended and the server says that this was enough. It must not reject.
 */
export function useListeningReports({ contentId, activityId }: ZarvicRouteScope, onCompleted: () => unknown) {
  /** Whether the student has listened long enough, according to the server's response to the latest report. */
  const hasListenedEnough = ref(false)
  /** Whether the recording has played to its end, and hasn't been started again. */
  const hasEnded = ref(false)
  const errorMessage = ref('')
  /** The position of the latest report, in seconds. */
  let lastPosition = 0
  let lastReportAt = 0
  /** The reports are sent one after the other. This resolves when the last one has been sent. */
  let reportQueue = Promise.resolve()
  let isDisposed = false
  onScopeDispose(() => {
    isDisposed = true
  })

  /**
   * Sends a report after all earlier ones, unless it is unnecessary. If `position` is missing, the last known position
   * is sent. Resolves when there is nothing left to send. Never rejects.
   */
  function report(state: PlaybackReport, position = lastPosition): Promise<void> {
    // At the end of a recording, audio players first report the end and then a pause.
    const isPauseAfterEnd = state === 'PAUSED' && hasEnded.value
    if (isPauseAfterEnd) return reportQueue
    lastPosition = position
    if (state === 'START') hasEnded.value = false
    if (state === 'ENDED') hasEnded.value = true
    // Every report contains the position, so after any of them, the next position can wait.
    const isTooEarly = state === 'PLAYING' && Date.now() - lastReportAt < REPORT_INTERVAL_MS
    if (!isTooEarly) {
      lastReportAt = Date.now()
      reportQueue = reportQueue.then(() => sendReport(state, position))
    }
    return reportQueue
  }

  async function sendReport(playbackState: PlaybackReport, positionSeconds: number) {
    if (isDisposed) return // Reports that are still waiting when the page closes are dropped.
    try {
      const isEnough = await sendProgress(contentId, { activityId, positionSeconds, playbackState })
      if (isDisposed) return
      hasListenedEnough.value = isEnough
      errorMessage.value = ''
      if (playbackState === 'ENDED' && isEnough) await onCompleted()
    } catch (error) {
      errorMessage.value = describeError(error)
    }
  }

  return { hasListenedEnough, hasEnded, errorMessage, report }
}

interface ListeningReport {
  activityId: number
  positionSeconds: number
  playbackState: PlaybackReport
}

/** Sends a report, and resolves with whether the student has listened long enough. */
async function sendProgress(contentId: number, report: ListeningReport): Promise<boolean> {
  const response = await recordZarvicMediaProgress(contentId, { ...report })
  const { completed: isEnough, requiredSeconds, listenedSeconds } = response ?? {}
  // The server computes `completed` from the two numbers. If one is missing, the result can't be trusted.
  const isValid = typeof isEnough === 'boolean' && Number.isFinite(requiredSeconds) && Number.isFinite(listenedSeconds)
  if (!isValid) throw new ZarvicError('ZV_MEDIA_PROGRESS_INVALID')
  return isEnough
}

const describeError = (error: unknown) =>
  getProgrammeErrorCode(error) === 'ZV_MEDIA_DURATION_MISSING'
    ? '课程音频时长尚未配置，请联系班主任'
    : '收听进度暂未同步，请检查网络后重试'
