/** The URLs of a recorded meeting: at the meeting service, and of a copy in the object store. */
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

/** Which of the two URLs a user has played. */
export const PLAY_TYPE = { PRIMARY: 1, OBJECT_STORE: 2 } as const

/** The `status` of a broadcast. */
export const BROADCAST = { ANNOUNCED: 0, LIVE: 1, PREPARING: 2, ENDED: 3 } as const

export interface Broadcast {
  title?: string
  /** HTML. */
  introduction?: string
  /** When the broadcast starts, in ms. */
  airtime?: number
  /** The duration in seconds, once the broadcast has ended. */
  playTime?: number
  viewCount?: number
  /** The number of related courses. */
  total?: number
  status?: number
  detailPictureUrl?: string
}
export interface BroadcastInfo {
  liveBroadcasting?: Broadcast
  /** How many users are watching now. */
  onLineCount?: number
  /** Whether the stream can be played now. */
  status?: boolean
  /** The server's clock, in ms. */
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
