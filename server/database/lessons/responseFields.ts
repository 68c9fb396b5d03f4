import type { Call } from '../../core/endpoints'
import type { Database } from '../../core/database'
import { formatDuration } from '../../core/time'
import { getConduct } from '../circle/conduct'
import { memberAssistant } from './experts'
import type { Lesson, LessonKind } from './lesson'
import { getCatalogueLessons, getRecommendedLessons, getStudyCount } from './lessons'

/** Fields that the responses for several kinds of lessons have in common. */

const QR_CODE = '/static/icon/qr-code.png'

const ASSISTANT_FIELDS = {
  recommendTel: memberAssistant.telephone,
  recommendHeadPortrait: memberAssistant.avatar,
  recommendRealName: memberAssistant.name,
  recommendAddress: memberAssistant.address,
  lockStatus: false,
  qrCodeUrl: QR_CODE,
}
const NO_ASSISTANT_FIELDS = {
  recommendTel: undefined,
  recommendHeadPortrait: undefined,
  recommendRealName: undefined,
  recommendAddress: undefined,
  lockStatus: undefined,
  qrCodeUrl: undefined,
}

/** The fields that depend on the user who opens the lesson. Guests have no assistant. */
export const getUserFields = ({ db, user }: Call) => ({
  /** Whether a moderator has blocked the user. Blocked users can't write messages. */
  black: user !== undefined && getConduct(db).blacklist.has(user.userId),
  /** Whether the user is in the study group. All members are. Other users can join by scanning its QR code. */
  userAttention: Boolean(user?.isVip),
  unconcernedImage: QR_CODE,
  ...(user ? ASSISTANT_FIELDS : NO_ASSISTANT_FIELDS),
})

/** The fields for the audio controls. The last five are only for courses, whose endpoint fills them in. */
export const getAudioFields = ({ origin }: Call, { path, seconds }: Pick<Lesson, 'path' | 'seconds'>) => ({
  resourceAddress: path && origin + path,
  resourceDuration: formatDuration(seconds),
  audioDuration: seconds,
  courseId: undefined,
  courseBeFree: undefined,
  columnId: undefined,
  writerId: undefined,
  trainingId: undefined,
})

export const getRecommendedItems = (lesson: Lesson) =>
  getRecommendedLessons(lesson).map(({ kind, id, title, cover }) => ({ type: kind, id, title, image: cover }))

/** Returns the most-studied lessons of one kind, the most popular first. */
export const getRankingRows = (db: Database, kind: LessonKind, maxLength: number) =>
  getCatalogueLessons(kind)
    .map((lesson) => ({
      id: lesson.id,
      showImg: lesson.cover,
      title: lesson.title,
      readCounts: getStudyCount(db, lesson),
    }))
    .sort((a, b) => b.readCounts - a.readCounts)
    .slice(0, maxLength)
