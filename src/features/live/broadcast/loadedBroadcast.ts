import { requireData } from '@/apis/http'
import { getLiveInfo } from '@/apis/live'
import { BROADCAST_STATUS, type Broadcast, type BroadcastInfo } from '@/apis/records/live'
import { parseTime } from '@/utils/dates'

export interface LoadedBroadcast extends BroadcastInfo {
  broadcast: Broadcast
  /** Whether the stream can be played now. */
  hasStream: boolean
  /** When the broadcast starts, in the time of the phone's clock. Missing if it has already started. */
  startsAt?: number
}

/** Loads a broadcast. With `isPreview`, the server also returns those that aren't published yet. */
export async function loadBroadcast(id: string, isPreview: boolean): Promise<LoadedBroadcast> {
  const info = requireData(await getLiveInfo({ id, debugStatus: isPreview }))
  const broadcast = requireData(info.liveBroadcasting)
  // `info.status` says whether the stream can be played, and `broadcast.status` whether the broadcast has started.
  const hasStream = Boolean(info.status)
  return { ...info, broadcast, hasStream, startsAt: getLocalStartTime(broadcast, info.systemTime) }
}

/**
 * Converts the start of the broadcast to the time of the phone's clock, so that the countdown is right even if the
 * clock is wrong. `serverTime` is the time at which the server has just responded. Returns `undefined` if the broadcast
 * has already started.
 */
function getLocalStartTime({ status, airtime }: Broadcast, serverTime: number | undefined): number | undefined {
  const hasStarted = status === BROADCAST_STATUS.LIVE || status === BROADCAST_STATUS.ENDED
  if (hasStarted) return undefined
  const clockDifference = serverTime ? Date.now() - parseTime(serverTime).getTime() : 0
  return parseTime(airtime).getTime() + clockDifference
}
