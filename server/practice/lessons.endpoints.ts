import type { PracticeLesson } from '@/apis/records/practice'
import { ITEM_TYPE } from '../../src/apis/records/player'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import type { Lesson } from '../database/lessons/lesson'
import { findLesson, findLessonById, getCatalogueLessons } from '../database/lessons/lessons'
import { toHtml } from '../database/lessons/toHtml'
import { recordPlay } from '../database/player/playbackRecords'
import { definePlaylist } from '../database/player/playlists'
import { findActivity, getPracticeRecords, findStudentByUser } from '../database/practice/activities'

/**
 * The lessons of a practical class are ordinary courses. The students of an activity can use them without buying them.
 */

for (const type of [ITEM_TYPE.SCHEDULED_COURSE, ITEM_TYPE.ELECTIVE_COURSE]) {
  definePlaylist(type, ({ db, userId, fields }) => {
    // The player doesn't always send the activity, so the students of all activities are accepted.
    const isAnyStudent = getPracticeRecords(db).students.some((student) => student.userId === userId)
    if (!isAnyStudent) return []
    return getCatalogueLessons('course', findLesson('course', fields.id)?.columnId).filter(({ path }) => path)
  })
}

export default defineEndpoints({
  practiceCourseDetail: (call) => toLesson(requireLesson(call, call.fields.courseId), call.origin),

  publicityDetail: (call) => {
    const { origin } = call
    const lesson = requireLesson(call, call.fields.id)
    const { video, cover, text, publishedAt } = lesson
    return {
      ...toLesson(lesson, origin),
      createTime: publishedAt,
      origUrl: video && origin + video.path,
      imgPath: video && cover,
      duration: video?.seconds,
      videoIntroduction: video && toHtml(text, origin),
    }
  },

  addVideoPlayCount: ({ db, fields }) => {
    recordPlay(db, 'video', fields.videoId)
  },
})

/** Rejects the call unless the user is a student of the activity that the call names. */
function requireLesson({ db, requireUser, fields }: Call, id: string): Lesson {
  const activity = findActivity(db, fields.activityId)
  const isStudent = activity && findStudentByUser(db, activity.id, requireUser().userId)
  if (!isStudent) rejectRequest('您还不是本期学员')
  return findLessonById(id) ?? rejectRequest('课程不存在')
}

const toLesson = ({ title, text, cover, expert, path, seconds }: Lesson, origin: string): Complete<PracticeLesson> => ({
  title,
  content: toHtml(text, origin),
  detailImgUrl: cover,
  detailImg: undefined,
  publisherName: expert.name,
  publisherLogo: expert.avatar,
  teacherName: undefined,
  teacherAvatar: undefined,
  audioUrl: path && origin + path,
  audioDuration: seconds,
})
