/** How the player and the server identify a contestant, whom the server calls a lecturer. */

import { ITEM_TYPE } from '@/apis/records/player'
import type { LecturerItem } from '@/apis/records/storytellingContest'

/** Identifies the contestant's story for the player. */
export const toPlayerItem = ({ id }: LecturerItem) => ({
  type: ITEM_TYPE.CONTEST_STORY,
  id,
  order: 'desc' as const,
})

/** Identifies the contestant in requests about comments and points. */
export const toContestantFields = ({ id, activityId }: LecturerItem) => ({ activityId, lecturerId: id })
