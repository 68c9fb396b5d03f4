import type { Day } from './days'
import type { Post } from '../circle/post'

export interface CheckIn {
  id: number
  userId: number
  time: number
  day: Day
  content: string
  images: string[]
  likedBy: Set<number>
  /** The newest first. */
  comments: Array<{ userId: number; content: string }>
  /** Where it was also posted to the circle. */
  post?: Post
}

/** What its creator may change later. */
export interface Options {
  /** From the first hour up to the second; empty for any. */
  hours: number[]
  isUpload: number
  isSignMany: number
  isAll: number
}

export interface Plan extends Options {
  planId: number
  cateId: number
  creatorId: number
  type: number
  signType: number
  /** Its weekdays, or as the only entry its count for a month. */
  frequency: number[]
  memberIds: number[]
  checkIns: CheckIn[]
  deleted?: boolean
}
