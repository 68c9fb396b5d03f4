import type { Query } from '@/navigation'
import { getPlayType, type ReplayState } from './state'
import { decodeReplayRouteValue } from './values'

const MIN_STUDY_SECONDS = 60

/**
 * Returns what the server is told about how far a student has watched the recording, or `undefined` before the first minute is
 * over. The study time is the position that the student has reached, and not the time that they have watched.
 */
export function buildStudyRecord(query: Query, state: ReplayState) {
  const { videoCurrent, duration } = state
  if (videoCurrent < MIN_STUDY_SECONDS) return undefined
  const hasReachedEnd = videoCurrent >= duration - 1
  // The field names are the server's.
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
