import type { Query } from '@/navigation'
import { playTypeOf, type ReplayState } from './state'
import { decodeReplayRouteValue } from './values'

const LEAST_SECONDS = 60

/** What the class is told: the position reached, not the time watched. Nothing for a mere glance. */
export function studyRecordOf(query: Query, state: ReplayState) {
  const { videoCurrent, duration } = state
  if (videoCurrent < LEAST_SECONDS) return undefined
  const toTheEnd = videoCurrent >= duration - 1
  return {
    subject: decodeReplayRouteValue(query.subject),
    replayTime: decodeReplayRouteValue(query.replayTime),
    activiteId: query.activiteId,
    fullStudy: Number(toTheEnd),
    strategyId: parseInt(query.strategyId, 10) || 0,
    studentId: parseInt(query.studentId, 10) || 0,
    studyTime: toTheEnd ? duration : Math.floor(videoCurrent),
    playType: playTypeOf(state),
  }
}
