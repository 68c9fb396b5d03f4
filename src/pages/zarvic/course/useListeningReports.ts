import { onScopeDispose, ref } from 'vue'
import { recordZarvicMediaProgress } from '@/apis/practice'
import type { PlaybackState } from '@/apis/records/programme'
import { getErrorCode, ZarvicError } from '@/features/programme/errors'
import type { ZarvicRouteScope } from '@/features/programme/lookup'

const REPORT_INTERVAL_MS = 5000

/**
 * Reports to the server how the student listens to a lesson. The server decides when they have listened long enough.
 * Reports are sent one after the other. `onFinished` runs after the sound has ended and the server has confirmed that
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

  function report(state: PlaybackState, position = lastPosition): Promise<void> {
    // Audio players also pause when the sound has ended.
    if (state === 'PAUSED' && hasEnded.value) return lastReport
    lastPosition = position
    if (state === 'START' || state === 'ENDED') hasEnded.value = state === 'ENDED'
    if (state === 'PLAYING' && Date.now() - lastReportAt < REPORT_INTERVAL_MS) return lastReport
    lastReportAt = Date.now()
    lastReport = lastReport.then(() => sendReport(state, position))
    return lastReport
  }

  /** Never rejects, so that the next report is sent in any case. */
  async function sendReport(playbackState: PlaybackState, positionSeconds: number) {
    if (isDisposed) return
    try {
      const response = await recordZarvicMediaProgress(contentId, { activityId, positionSeconds, playbackState })
      const hasSeconds = [response?.requiredSeconds, response?.listenedSeconds].every(Number.isFinite)
      if (typeof response?.completed !== 'boolean' || !hasSeconds) throw new ZarvicError('ZV_MEDIA_PROGRESS_INVALID')
      if (isDisposed) return
      hasListenedEnough.value = response.completed
      errorMessage.value = ''
      if (playbackState === 'ENDED' && response.completed) await onFinished()
    } catch (error) {
      const isDurationMissing = getErrorCode(error) === 'ZV_MEDIA_DURATION_MISSING'
      errorMessage.value = isDurationMissing
        ? '课程音频时长尚未配置，请联系班主任'
        : '收听进度暂未同步，请检查网络后重试'
    }
  }

  return { hasListenedEnough, hasEnded, errorMessage, report }
}
