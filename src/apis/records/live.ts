/** Where a recorded meeting plays: at the meeting service, and as a copy in the object store. */
export interface LiveRecordPlayback {
  tencentUrl?: string
  ossUrl?: string
}

export interface ReplayTranscriptParagraph {
  /** In ms from the start of the recording. */
  start_time?: number
  speaker_info?: { username?: string }
  sentences?: Array<{ words?: Array<{ text?: string }> }>
}
export interface ReplayTranscript {
  paragraphs?: ReplayTranscriptParagraph[]
}

export const PLAY_TYPE = { PRIMARY: 1, OBJECT_STORE: 2 } as const

export const BROADCAST = { ANNOUNCED: 0, LIVE: 1, PREPARING: 2, ENDED: 3 } as const

export interface Broadcast {
  title?: string
  /** HTML. */
  introduction?: string
  /** In ms. */
  airtime?: number
  /** How long it ran, in seconds. */
  playTime?: number
  viewCount?: number
  /** Of its related courses. */
  total?: number
  status?: number
  detailPictureUrl?: string
}
export interface BroadcastInfo {
  liveBroadcasting?: Broadcast
  onLineCount?: number
  /** Its stream can be played now. */
  status?: boolean
  systemTime?: number
  rtmpPullUrl?: string
  hlsPullUrl?: string
}
export interface BroadcastAudience {
  onLineCount?: number
}
export interface BroadcastCourses {
  courseList?: Array<{ courseId: number; courseLogo?: string; courseTitle?: string }>
  total?: number
}
