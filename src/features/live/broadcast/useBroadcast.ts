import { computed, watch } from 'vue'
import { isUnanswered, required } from '@/apis/http'
import { BROADCAST } from '@/apis/records/live'
import { getLiveInfo } from '@/apis/study'
import { useCountdown, useLater, useRecord } from '@/habits'
import { onReturn, onShow, topPage, usePage } from '@/navigation'
import { setPromoteId } from '@/services/promotion'
import { phonePrompt } from '@/store/gate'
import { pause as pauseSound } from '@/store/player'
import { readTime } from '@/utils/dates'
import type { BroadcastKind } from './kinds'
import { useAudience } from './useAudience'

const NO_PHONE = 201
const AFTER_START_MS = 1000
/** After a lost answer, and twice as long after each further one: a server that is down is left in peace. */
const AFTER_LOSS_MS = 3000
const LONGEST_WAIT_MS = 60_000
/** Nobody waits any longer for a broadcast that hasn't begun by then. */
const LATEST_START_MS = 12 * 3600_000

/** The broadcast that the page's query names, with its audience and the time until it starts. */
export function useBroadcast({ preview = false, alwaysReloads, pausesSound }: BroadcastKind) {
  const page = usePage()
  const { id = '', promoteId } = page.query
  const later = useLater()
  setPromoteId(promoteId)

  const record = useRecord(async () => {
    const info = required(await getLiveInfo({ id, debugStatus: preview }))
    const broadcast = required(info.liveBroadcasting)
    const { status, airtime } = broadcast
    const toCome = status !== BROADCAST.LIVE && status !== BROADCAST.ENDED
    // The phone's own clock may be wrong by hours.
    const clockError = Date.now() - readTime(info.systemTime).getTime() || 0
    return { ...info, broadcast, startsAt: toCome ? readTime(airtime).getTime() + clockError : undefined }
  })
  const info = () => record.data.value
  /** Its stream comes up late, or was broken off. */
  const isSilent = () => info()?.broadcast.status === BROADCAST.LIVE && !info()!.status

  onShow(() => pausesSound && pauseSound())
  onReturn(() => (alwaysReloads || !info()?.status) && record.reload())
  watch(record.failure, (failure) => {
    if (failure?.code === NO_PHONE && !preview && topPage.value === page)
      Object.assign(phonePrompt, { shown: true, fixed: true })
  })

  // Only once so soon: a broadcast that starts late would have every phone ask every second.
  let askedAgain = false
  const countdown = useCountdown(
    () => info()?.startsAt,
    () => {
      if (!askedAgain) later(AFTER_START_MS, record.reload)
      askedAgain = true
    },
  )

  // Otherwise "直播未开始" would stand there while it is on the air.
  let wait = AFTER_LOSS_MS
  let waiting = false
  function askIn(ms: number) {
    waiting = true
    later(ms * (0.5 + Math.random()), () => {
      waiting = false
      if (page.view.shown) void record.reload() // whoever comes back asks anyway
    })
  }
  watch(record.data, (found) => {
    wait = AFTER_LOSS_MS
    const late = found?.startsAt && !found.status ? Date.now() - found.startsAt : 0
    if (late < 0) askedAgain = false // it may have been put off
    if (!waiting && (isSilent() || (late > 0 && late < LATEST_START_MS))) askIn(LONGEST_WAIT_MS)
  })
  watch(record.failure, (failure) => {
    if (waiting || !(countdown.over.value || isSilent()) || !isUnanswered(failure)) return
    askIn(wait)
    wait = Math.min(2 * wait, LONGEST_WAIT_MS)
  })

  const watching = useAudience(id, info, !preview)
  const audience = computed(() => {
    const { status, viewCount = 0 } = info()?.broadcast ?? {}
    return status === BROADCAST.ENDED ? viewCount : watching.value
  })

  return { id, record, countdown, audience }
}
