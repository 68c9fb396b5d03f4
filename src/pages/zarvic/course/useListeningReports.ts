import { onScopeDispose, ref } from 'vue'
import type { Fields } from '@/apis/http'
import { recordZarvicMediaProgress } from '@/apis/programme'
import type { PlaybackReport } from '@/apis/records/programme'
import { getProgrammeErrorCode, ZarvicError } from '@/features/programme/errors'
import type { ZarvicRouteScope } from '@/features/programme/lookup'

/** While the recording plays, the player tells its position several times a second. The server needs it less often. */
const REPORT_INTERVAL_MS = 5000

/**
 * Reports to the server how the student listens to a lesson. The server decides when the student has listened long
 * enough. `onFinished` runs when the recording has ended and the server says that this was enough. It must not reject.
 */
export function useListeningReports({ contentId, activityId }: ZarvicRouteScope, onFinished: () => unknown) {
  /** What the server has said after the latest report. */
  const hasListenedEnough = ref(false)
  /** The recording has played to its end, and hasn't been started again. */
  const hasEnded = ref(false)
  const errorMessage = ref('')
  /** In seconds. */
  let lastPosition = 0
  let lastReportAt = 0
  /** Resolves when all reports so far have been sent. */
  let allReports = Promise.resolve()
  let isDisposed = false
  onScopeDispose(() => {
    isDisposed = true
  })

  /**
   * Sends a report after all earlier ones, unless it is unnecessary. Without a position, the last one is sent again.
   * Resolves when there is nothing left to send. Never rejects.
   */
  function report(state: PlaybackReport, position = lastPosition): Promise<void> {
    // At the end of a recording, audio players first report the end and then a pause.
    if (state === 'PAUSED' && hasEnded.value) return allReports
    lastPosition = position
    if (state === 'START') hasEnded.value = false
    if (state === 'ENDED') hasEnded.value = true
    const isTooEarly = state === 'PLAYING' && Date.now() - lastReportAt < REPORT_INTERVAL_MS
    if (isTooEarly) return allReports
    lastReportAt = Date.now()
    allReports = allReports.then(() => sendReport(state, position))
    return allReports
  }

  async function sendReport(playbackState: PlaybackReport, positionSeconds: number) {
    if (isDisposed) return // Reports that are still waiting when the page closes are dropped.
    try {
      const isEnough = await sendProgress(contentId, { activityId, positionSeconds, playbackState })
      if (isDisposed) return
      hasListenedEnough.value = isEnough
      errorMessage.value = ''
      if (playbackState === 'ENDED' && isEnough) await onFinished()
    } catch (error) {
      errorMessage.value = describeError(error)
    }
  }

  return { hasListenedEnough, hasEnded, errorMessage, report }
}

/** Resolves with whether the student has listened long enough. */
async function sendProgress(contentId: number, report: Fields): Promise<boolean> {
  const response = await recordZarvicMediaProgress(contentId, report)
  const { completed, requiredSeconds, listenedSeconds } = response ?? {}
  // The server computes `completed` from the two numbers. If one is missing, the result can't be trusted.
  const isValid = typeof completed === 'boolean' && Number.isFinite(requiredSeconds) && Number.isFinite(listenedSeconds)
  if (!isValid) throw new ZarvicError('ZV_MEDIA_PROGRESS_INVALID')
  return completed
}

const describeError = (error: unknown) =>
  getProgrammeErrorCode(error) === 'ZV_MEDIA_DURATION_MISSING'
    ? '课程音频时长尚未配置，请联系班主任'
    : '收听进度暂未同步，请检查网络后重试'
