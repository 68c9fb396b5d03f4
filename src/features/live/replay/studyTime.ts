import type { Query } from '@/navigation'
import { getPlayType, type ReplayState } from './state'
import { decodeReplayRouteValue } from './values'

const MIN_STUDY_SECONDS = 60

/**
 * Returns the study record of a class member, or nothing if they have seen less than a minute. The record contains the
 * position that was reached, not the time that was watched.
 */
export function buildStudyRecord(query: Query, state: ReplayState) {
  const { videoCurrent, duration } = state
  if (videoCurrent < MIN_STUDY_SECONDS) return undefined
  const hasReachedEnd = videoCurrent >= duration - 1
  return {
    subject: decodeReplayRouteValue(query.subject),
    replayTime: decodeReplayRouteValue(query.replayTime),
    activiteId: query.activiteId,
    fullStudy: Number(hasReachedEnd),
    strategyId: parseInt(query.strategyId, 10) || 0,
    studentId: parseInt(query.studentId, 10) || 0,
    studyTime: hasReachedEnd ? duration : Math.floor(videoCurrent),
    playType: getPlayType(state),
  }
}
