/** Recordings of class meetings, which students can watch later, and what the app reports about that. */

import type { PLAYBACK_SOURCE } from '../../src/apis/records/meetingRecordings'
import type { CodeOf } from '../../src/utils/codes'
import { defineTable } from '../core/database'

const VIDEO = '/media/meeting/recording.webm'

/** No file has this path, so that the app can be tried with a broken URL. */
const BROKEN_VIDEO = '/media/meeting/gone.webm'

/**
 * The recorded meetings by their `recordFileId`. Each can have a video at the meeting service, and a copy in the object
 * store.
 */
export const RECORDINGS: Record<string, { videoPath?: string; copyPath?: string }> = {
  801: { videoPath: VIDEO, copyPath: `${VIDEO}?copy` },
  802: { videoPath: BROKEN_VIDEO, copyPath: VIDEO },
  803: { copyPath: VIDEO },
  804: { videoPath: BROKEN_VIDEO, copyPath: `${BROKEN_VIDEO}?copy` },
  805: {},
}

/** How far a user has watched a recorded meeting. */
interface ReplayProgress {
  userId: number
  activityId: number
  /** The title of the meeting. */
  subject: string
  /** The furthest position that the app has reported. */
  seconds: number
  isComplete: boolean
  /** Which video the user has watched. */
  playType: CodeOf<typeof PLAYBACK_SOURCE>
}
export const getReplayProgress = defineTable<ReplayProgress[]>(() => [])

/** The records that the app has sent about errors of replays. */
export const getReplayDiagnostics = defineTable<object[]>(() => [])
