/**
 * Fields that the responses for several kinds of lessons have in common. `defineEndpoints` requires every field of a
 * response, so fields without a value are `undefined`.
 */

import type { Call } from '../../core/endpoints'
import { formatDuration } from '../../core/time'
import { getModeration } from '../circle/conduct'
import { assistant } from './experts'
import type { Lesson } from './lesson'

const QR_CODE = '/static/icon/qr-code.png'

/** Returns the fields that depend on the user who opens the lesson. */
export const getUserFields = ({ db, user }: Call) => ({
  /** Whether the staff has banned the user from writing. */
  black: user !== undefined && getModeration(db).blacklist.has(user.userId),
  /** Whether the user is in the study group. Users with a membership always are. Others can scan its QR code. */
  userAttention: Boolean(user?.isVip),
  unconcernedImage: QR_CODE,
  ...getAssistantFields(user !== undefined),
})

/** Returns how to reach the user's assistant. Guests have none. */
function getAssistantFields(hasAssistant: boolean) {
  const contact = hasAssistant ? assistant : undefined
  return {
    recommendTel: contact?.telephone,
    recommendHeadPortrait: contact?.avatar,
    recommendRealName: contact?.name,
    recommendAddress: contact?.onlineHours,
    qrCodeUrl: contact ? QR_CODE : undefined,
    /** If this is set, the app draws a lock on the assistant's picture. */
    lockStatus: false,
  }
}

/** Returns the fields for the audio controls. */
export const getAudioFields = ({ origin }: Call, { path, seconds }: Pick<Lesson, 'path' | 'seconds'>) => ({
  resourceAddress: path ? origin + path : '',
  resourceDuration: formatDuration(seconds),
  audioDuration: seconds,
})

/** The fields of the audio controls that only courses have. */
export const NO_COURSE_FIELDS = {
  courseId: undefined,
  courseBeFree: undefined,
  columnId: undefined,
  writerId: undefined,
  trainingId: undefined,
}
