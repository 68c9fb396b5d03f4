/**
 * Endpoints for the texts that users share, and for counting shares. The names are the platform's: see `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type { ShareSettings } from './records/share'

/** The title, text and picture of what is shared. */
export const getShareSetting = endpoint<ShareSettings | null>('/vlmr/growup/v1.0/getShareSetting')

// Counting shares

/** A post of the learning circle. */
export const postShareCountAdd = endpoint('/vlmr/learning/circle/postShareCountAdd', { ignoreToast: true })
/** A chat lesson. */
export const shareTimesCount = endpoint('/vlmr/study/interactLearning/3.8.800/shareTimesCount')
/** A page of the web shop. */
export const savePointLog = endpoint('/client/savePointLog')
/** Every share, whatever it is. */
export const addMemberShare = endpoint('/vlmr/study/practice/addMemberShare')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  addMemberShare as countUserShare,
  postShareCountAdd as countPostShare,
  savePointLog as addSharePoints,
  shareTimesCount as countChatLessonShare,
}
