import { defineTable } from '../core/database'

const VIDEO = '/media/meeting/recording.webm'
/** There is no such file, so that the app's reaction to a broken URL can be tried. */
const BROKEN_VIDEO = '/media/meeting/gone.webm'

/** The recorded meetings by their `recordFileId`, each with its URL and that of its copy. */
export const RECORDINGS: Record<string, { videoPath?: string; copyPath?: string }> = {
  801: { videoPath: VIDEO, copyPath: `${VIDEO}?copy` },
  802: { videoPath: BROKEN_VIDEO, copyPath: VIDEO },
  803: { copyPath: VIDEO },
  804: { videoPath: BROKEN_VIDEO, copyPath: `${BROKEN_VIDEO}?copy` },
  805: {},
}

/** How far a user has watched a recorded meeting. Holds the furthest position that was reported. */
interface ReplayStudy {
  userId: number
  runId: number
  subject: string
  seconds: number
  isComplete: boolean
  playType: number
}
export const replayStudies = defineTable<ReplayStudy[]>(() => [])

export const replayDiagnostics = defineTable<object[]>(() => [])
