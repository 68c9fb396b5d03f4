/**
 * The endpoints for the lessons of a practical class, which are ordinary courses from the catalogue. The students of an
 * activity, which is one run of the class, can use them without buying them.
 */

import { ITEM_TYPE } from '../../src/apis/records/player'
import type { PracticeLesson } from '../../src/apis/records/practice'
import { defineEndpoints, throwRejection, type Call, type Complete } from '../core/endpoints'
import type { Lesson } from '../database/lessons/lesson'
import { findLesson, findLessonById, getListedLessons } from '../database/lessons/lessons'
import { toHtml } from '../database/lessons/toHtml'
import { recordPlay } from '../database/player/playbackRecords'
import { definePlaylist, type PlaylistRequest } from '../database/player/playlists'
import { findActivity, getPracticeRecords, findStudentByUser } from '../database/practice/activities'

// The audio player requests the recordings of lessons by these types.
definePlaylist(ITEM_TYPE.SCHEDULED_COURSE, getCoursePlaylist)
definePlaylist(ITEM_TYPE.ELECTIVE_COURSE, getCoursePlaylist)

/** Returns the courses that belong to the same column as the requested one. */
function getCoursePlaylist({ db, user, fields }: PlaylistRequest): Lesson[] {
  // The player doesn't always send the activity, so the students of all activities are accepted.
  const isStudentOfAnyActivity = getPracticeRecords(db).students.some(({ userId }) => userId === user?.userId)
  const course = findLesson('course', fields.id)
  if (!isStudentOfAnyActivity || !course) return []
  return getListedLessons('course', course.columnId).filter(hasAudio)
}

const hasAudio = ({ audioPath }: Lesson) => audioPath !== ''

export default defineEndpoints({
  /** A lesson of a practical class. */
  practiceCourseDetail(call) {
    assertIsStudent(call)
    return toPracticeLesson(requireLesson(call.fields.courseId), call.origin)
  },

  /** A lesson of the class programme. Unlike those of other classes, it can have a video. */
  publicityDetail(call) {
    assertIsStudent(call)
    const { origin } = call
    const lesson = requireLesson(call.fields.id)
    return { ...toPracticeLesson(lesson, origin), createTime: lesson.publishedAt, ...toVideoFields(lesson, origin) }
  },

  /** Counts the play for the video, and not for the user. */
  addVideoPlayCount: ({ db, fields }) => {
    recordPlay(db, 'video', fields.videoId)
  },
})

/** Rejects the request unless the user is a student of the activity in the request. */
function assertIsStudent({ db, requireUser, fields }: Call) {
  const { userId } = requireUser()
  const activity = findActivity(db, fields.activityId)
  const isStudent = activity !== undefined && findStudentByUser(db, activity.id, userId) !== undefined
  if (!isStudent) throwRejection('您还不是本期学员')
}

const requireLesson = (id: string): Lesson => findLessonById(id) ?? throwRejection('课程不存在')

function toPracticeLesson(lesson: Lesson, origin: string): Complete<PracticeLesson> {
  const { title, text, cover, expert, audioPath, audioSeconds } = lesson
  return {
    title,
    content: toHtml(text, origin),
    detailImgUrl: cover,
    publisherName: expert.name,
    publisherLogo: expert.avatar,
    audioUrl: audioPath && origin + audioPath,
    audioDuration: audioSeconds,
    // Other names for the picture and the teacher, which the app also accepts.
    detailImg: undefined,
    teacherName: undefined,
    teacherAvatar: undefined,
  }
}

/** Returns the fields about the lesson's video. They are `undefined` if there is none. */
function toVideoFields({ video, cover, text }: Lesson, origin: string) {
  if (!video) return { origUrl: undefined, imgPath: undefined, duration: undefined, videoIntroduction: undefined }
  return {
    origUrl: origin + video.path,
    imgPath: cover,
    duration: video.seconds,
    videoIntroduction: toHtml(text, origin),
  }
}
