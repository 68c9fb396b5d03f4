import type { Query } from '@/navigation'
import { resolveReplayPlayType } from './playbackUrls'
import type { ReplayState } from './state'

const MIN_STUDY_SECONDS = 60

/**
 * Returns the record that tells the server how far a student has watched the recording, or `undefined` during the first
 * minute, which isn't reported. The study time is the position in the recording, not the time spent watching.
 */
export function buildStudyRecord(query: Query, state: ReplayState) {
  const { videoCurrent: position, duration } = state
  if (position < MIN_STUDY_SECONDS) return undefined
  const hasReachedEnd = position >= duration - 1
  // The field names are the server's.
  return {
    subject: decodeQueryValue(query.subject),
    replayTime: decodeQueryValue(query.replayTime),
    activiteId: query.activiteId,
    fullStudy: Number(hasReachedEnd),
    strategyId: parseId(query.strategyId),
    studentId: parseId(query.studentId),
    studyTime: hasReachedEnd ? duration : Math.floor(position),
    playType: resolveReplayPlayType(state),
  }
}

/** Reads an id from the query. The server expects 0 for one that is missing or invalid. */
const parseId = (id: string) => parseInt(id, 10) || 0

/** Decodes a value from the page's query. Some links to a replay encode it once, some twice, and others not at all. */
export function decodeQueryValue(value: unknown): string {
  let text = String(value ?? '')
  try {
    text = decodeURIComponent(text)
    return decodeURIComponent(text)
  } catch {
    // The text contains a "%" that isn't part of an encoded character, so it is already decoded.
    return text
  }
}

// The platform's name for this function.
export { decodeQueryValue as decodeReplayRouteValue }
