/** Loads what the page shows of a lesson, which is either a course or a recording. The server calls lessons courses. */

import { getAudioDetail } from '@/apis/lessons'
import { practiceCourseDetail } from '@/apis/practice'
import { ZarvicError } from '@/features/programme/errors'
import type { ZarvicRouteScope } from '@/features/programme/lookup'

/** The message of the error that is thrown if the staff haven't added the content of a lesson yet. */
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
  if (scope.resourceType === 'AUDIO') return loadAudio(scope)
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
    teacherName: course.publisherName || course.teacherName,
    teacherAvatar: course.publisherLogo || course.teacherAvatar,
    audioUrl: course.audioUrl,
    content: course.content,
  }
}

async function loadAudio({ resourceId }: ZarvicRouteScope): Promise<LessonDetails> {
  const audio = await getAudioDetail({ audioId: resourceId })
  if (!audio?.resourceAddress) throw new ZarvicError(EMPTY_LESSON_CODE)
  return {
    title: audio.audioTitle || '音频课程',
    coverUrl: audio.audioLogo ?? '',
    audioUrl: audio.resourceAddress,
    content: audio.audioIntroduction,
  }
}
