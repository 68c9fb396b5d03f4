/**
 * Loads the details of a lesson. There are two kinds, with an endpoint each: courses, which consist of a text and
 * perhaps a recording, and plain recordings (`AUDIO`).
 */

import { getAudioDetail } from '@/apis/lessons'
import { practiceCourseDetail } from '@/apis/practice'
import { ZarvicError } from '@/features/programme/errors'
import type { ZarvicRouteScope } from '@/features/programme/lookup'

/** The code of the error that is thrown if the staff haven't added the content of a lesson yet. */
export const EMPTY_LESSON_CODE = 'EMPTY_COURSE_DETAIL'

export interface LessonDetails {
  title: string
  /** Empty if there is no cover. */
  coverUrl: string
  teacherName?: string
  teacherAvatar?: string
  audioUrl?: string
  /** HTML. */
  content?: string
}

/**
 * Loads a lesson. Resolves with `undefined` for videos and illustrated texts, which load their own details with
 * `useTopic`.
 */
export async function loadLessonDetails(scope: ZarvicRouteScope): Promise<LessonDetails | undefined> {
  if (scope.resourceType === 'COURSE') return loadCourse(scope)
  if (scope.resourceType === 'AUDIO') return loadRecording(scope)
  return undefined
}

async function loadCourse(scope: ZarvicRouteScope): Promise<LessonDetails> {
  const { resourceId, studentId, activityId, scheduleId, contentId } = scope
  const course = await practiceCourseDetail({
    courseId: resourceId,
    studentId,
    activityId,
    scheduleId: scheduleId || undefined, // The id is 0 if the link has none.
    zarvicContentId: contentId,
  })
  if (!course?.title) throw new ZarvicError(EMPTY_LESSON_CODE)
  return {
    title: course.title,
    coverUrl: course.detailImgUrl || course.detailImg || '',
    // If a course has a publisher, the page shows the publisher in place of the teacher.
    teacherName: course.publisherName || course.teacherName,
    teacherAvatar: course.publisherLogo || course.teacherAvatar,
    audioUrl: course.audioUrl,
    content: course.content,
  }
}

async function loadRecording({ resourceId }: ZarvicRouteScope): Promise<LessonDetails> {
  const recording = await getAudioDetail({ audioId: resourceId })
  if (!recording?.resourceAddress) throw new ZarvicError(EMPTY_LESSON_CODE)
  return {
    title: recording.audioTitle || '音频课程',
    coverUrl: recording.audioLogo ?? '',
    audioUrl: recording.resourceAddress,
    content: recording.audioIntroduction,
  }
}
