import { slice } from '../core/world'

/** Recorded meetings by their `recordFileId`: all the same film, under addresses that work or don't. */

const FILM = '/media/meeting/recording.webm'
const GONE = '/media/meeting/gone.webm'

export const RECORDINGS: Record<string, { first?: string; copy?: string }> = {
  801: { first: FILM, copy: `${FILM}?copy` },
  802: { first: GONE, copy: FILM },
  803: { copy: FILM },
  804: { first: GONE, copy: `${GONE}?copy` },
  805: {},
}

interface ReplayStudy {
  userId: number
  runId: number
  subject: string
  seconds: number
  complete: boolean
  playType: number
}
/** One row for each member and meeting, with the furthest place that was reported. */
export const replayStudies = slice<ReplayStudy[]>(() => [])

export const replayDiagnostics = slice<object[]>(() => [])
