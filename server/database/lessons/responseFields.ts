/**
 * Fields that the responses for several kinds of lessons have in common. `defineEndpoints` requires every field of a
 * response, so fields without a value are `undefined`.
 */

import type { Call } from '../../core/endpoints'
import { formatDuration } from '../../core/time'
import type { User } from '../../core/users'
import { isFavorite } from '../account/favorites'
import { isBlacklisted } from '../circle/conduct'
import { assistant } from './assistant'
import type { Lesson } from './lesson'
import { findNeighbors } from './lessons'

const QR_CODE = '/static/icon/qr-code.png'

/** Returns the fields about the user who opens the lesson, and about the people whom this user can contact. */
export const getViewerFields = (call: Call) => ({
  /** Whether the staff has banned the user from writing messages. */
  black: isBlacklisted(call),
  /** Whether the user has joined the study group. On the mock server, only users with a membership have. */
  userAttention: Boolean(call.user?.isVip),
  /** The QR code with which all other users can join the study group. */
  unconcernedImage: QR_CODE,
  ...getAssistantFields(call.user),
})

/** Returns how to reach the assistant. Guests have none. */
function getAssistantFields(user: User | undefined) {
  const contact = user && assistant
  return {
    recommendTel: contact?.telephone,
    recommendHeadPortrait: contact?.avatar,
    recommendRealName: contact?.name,
    qrCodeUrl: contact && QR_CODE,
    lockStatus: false, // With `true`, the app would draw a lock on the assistant's picture.
  }
}

/** Returns the fields that the pages of all lessons need, apart from those of training camps and teams. */
export function getCommonFields(call: Call, lesson: Lesson) {
  const { kind, id, isPublished } = lesson
  const { previousId = '', nextId = '' } = findNeighbors(lesson)
  return {
    ...getViewerFields(call),
    shelves: isPublished,
    favorites: isFavorite(call.db, call.user?.userId, { type: kind, id }),
    pre: previousId,
    next: nextId,
  }
}

/** Returns the fields for the audio controls. */
export const getAudioFields = (
  { origin }: Call,
  { audioPath, audioSeconds }: Pick<Lesson, 'audioPath' | 'audioSeconds'>,
) => ({
  resourceAddress: audioPath ? origin + audioPath : '',
  resourceDuration: formatDuration(audioSeconds),
  audioDuration: audioSeconds,
})

/** Lessons that aren't courses leave these fields of the audio controls empty. */
export const EMPTY_COURSE_FIELDS = {
  courseId: undefined,
  courseBeFree: undefined,
  columnId: undefined,
  writerId: undefined,
  trainingId: undefined,
}
