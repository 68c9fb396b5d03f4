/*
 * Turns playback states and positions into server reports, and the answers into refs. `report`
 * filters and queues, `send` posts and updates `enough` and `error`; once the scope is disposed,
 * waiting reports are dropped.
 */
import { onScopeDispose, ref } from 'vue'
import { recordZarvicMediaProgress } from '@/apis/practice'
import type { PlaybackState } from '@/apis/records/programme'
import { errorCode, ZarvicError } from '@/features/programme/errors'
import type { ZarvicRouteScope } from '@/features/programme/lookup'

const REPORT_EVERY = 5000

/** Tells the server how the sound goes, one report after the other. Only the server says when enough is heard. */
export function useListening({ contentId, activityId }: ZarvicRouteScope, heardToEnd: () => unknown) {
  const enough = ref(false)
  const ended = ref(false)
  const error = ref('')
  let lastPosition = 0
  let lastSent = 0
  let chain = Promise.resolve()
  let gone = false
  onScopeDispose(() => (gone = true))

  async function send(playbackState: PlaybackState, positionSeconds: number) {
    if (gone) return
    try {
      const answer = await recordZarvicMediaProgress(contentId, { activityId, positionSeconds, playbackState })
      const counted = [answer?.requiredSeconds, answer?.listenedSeconds].every(Number.isFinite)
      if (typeof answer?.completed !== 'boolean' || !counted) throw new ZarvicError('ZV_MEDIA_PROGRESS_INVALID')
      // The scope may have been disposed during the request. Then the refs stay unchanged and
      // `heardToEnd` doesn't run.
      if (gone) return
      enough.value = answer.completed
      error.value = ''
      if (playbackState === 'ENDED' && answer.completed) await heardToEnd()
    } catch (failure) {
      const unmeasured = errorCode(failure) === 'ZV_MEDIA_DURATION_MISSING'
      error.value = unmeasured ? '课程音频时长尚未配置，请联系班主任' : '收听进度暂未同步，请检查网络后重试'
    }
  }

  function report(state: PlaybackState, position = lastPosition): Promise<void> {
    if (state === 'PAUSED' && ended.value) return chain
    // Stored even if the report is skipped below, so a later call without a position uses the
    // newest one.
    lastPosition = position
    if (state === 'START' || state === 'ENDED') ended.value = state === 'ENDED'
    // After a report at 10000 ms, `PLAYING` is skipped at 14999 and sent at 15000. Other states
    // ignore the interval, but restart it.
    if (state === 'PLAYING' && Date.now() - lastSent < REPORT_EVERY) return chain
    lastSent = Date.now()
    // `send` catches a failed request, so the reports queued behind it still go out.
    chain = chain.then(() => send(state, position))
    return chain
  }

  return { enough, ended, error, report }
}
