/** Live broadcasts to all users. Field names are the server's. */

import type { CodeOf } from '@/utils/codes'

// Broadcasts

/** The `status` of a `Broadcast`. */
export const BROADCAST_STATUS = { ANNOUNCED: 0, LIVE: 1, PREPARING: 2, ENDED: 3 } as const

export interface Broadcast {
  title?: string
  /** HTML. */
  introduction?: string
  /** When the broadcast starts, in ms. */
  airtime?: number
  /** How long the broadcast was, in seconds. Only known once it has ended. */
  playTime?: number
  /** How many users have watched the broadcast. */
  viewCount?: number
  /** The number of related courses. */
  total?: number
  status?: CodeOf<typeof BROADCAST_STATUS>
  detailPictureUrl?: string
}
export interface BroadcastInfo {
  liveBroadcasting?: Broadcast
  /** How many users are watching now. */
  onLineCount?: number
  /** Whether the stream can be played now. The broadcast itself has another `status`. */
  status?: boolean
  /** The server's clock, in ms. */
  systemTime?: number
  rtmpPullUrl?: string
  hlsPullUrl?: string
}
export interface BroadcastAudience {
  /** How many users are watching now. */
  onLineCount?: number
}
export interface BroadcastCourses {
  courseList?: Array<{ courseId: number; courseLogo?: string; courseTitle?: string }>
  total?: number
}
