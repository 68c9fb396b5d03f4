import { onScopeDispose, ref } from 'vue'
import type { Fields } from '@/apis/http'
import { recordZarvicMediaProgress } from '@/apis/programme'
import type { PlaybackReport } from '@/apis/records/programme'
import { getProgrammeErrorCode, ZarvicError } from '@/features/programme/errors'
import type { ZarvicRouteScope } from '@/features/programme/lookup'

const REPORT_INTERVAL_MS = 5000

/**
 * Reports to the server how the student listens to a lesson. The server decides when the student has listened long
 * enough. Reports are sent one after the other. `onFinished` runs when the recording has ended and the server says that
 * this was enough.
 */
export function useListeningReports({ contentId, activityId }: ZarvicRouteScope, onFinished: () => unknown) {
  const hasListenedEnough = ref(false)
  const hasEnded = ref(false)
  const errorMessage = ref('')
  let lastPosition = 0
  let lastReportAt = 0
  let lastReport = Promise.resolve()
  let isDisposed = false
  onScopeDispose(() => {
    isDisposed = true
  })

  /** Resolves when the report and all earlier ones have been sent. Never rejects. */
  function report(state: PlaybackReport, position = lastPosition): Promise<void> {
    // At the end of a recording, audio players first report the end and then a pause.
    if (state === 'PAUSED' && hasEnded.value) return lastReport
    lastPosition = position
    if (state === 'START' || state === 'ENDED') hasEnded.value = state === 'ENDED'
    const isTooEarly = state === 'PLAYING' && Date.now() - lastReportAt < REPORT_INTERVAL_MS
    if (isTooEarly) return lastReport
    lastReportAt = Date.now()
    lastReport = lastReport.then(() => sendReport(state, position))
    return lastReport
  }

  async function sendReport(playbackState: PlaybackReport, positionSeconds: number) {
    if (isDisposed) return
    try {
      const isEnough = await requestProgress(contentId, { activityId, positionSeconds, playbackState })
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

/** Sends a report, and returns whether the student has listened long enough. */
async function requestProgress(contentId: number, report: Fields): Promise<boolean> {
  const response = await recordZarvicMediaProgress(contentId, report)
  const { completed, requiredSeconds, listenedSeconds } = response ?? {}
  // `completed` follows from the two numbers, so it can't be right without them.
  const isValid = typeof completed === 'boolean' && Number.isFinite(requiredSeconds) && Number.isFinite(listenedSeconds)
  if (!isValid) throw new ZarvicError('ZV_MEDIA_PROGRESS_INVALID')
  return completed
}

const describeError = (error: unknown) =>
  getProgrammeErrorCode(error) === 'ZV_MEDIA_DURATION_MISSING'
    ? '课程音频时长尚未配置，请联系班主任'
    : '收听进度暂未同步，请检查网络后重试'
