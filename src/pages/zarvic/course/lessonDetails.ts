import { getAudioDetail } from '@/apis/lessons'
import { practiceCourseDetail } from '@/apis/practice'
import type { PracticeLesson } from '@/apis/records/practice'
import { ZarvicError } from '@/features/programme/errors'
import type { ZarvicRouteScope } from '@/features/programme/lookup'

/** The error if a lesson has no content yet. */
export const EMPTY_LESSON = 'EMPTY_COURSE_DETAIL'

/** What the page shows of a lesson. The server calls lessons courses. */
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

async function loadCourse({ resourceId, studentId, activityId, scheduleId, contentId }: ZarvicRouteScope) {
  const course = await practiceCourseDetail({
    courseId: resourceId,
    studentId,
    activityId,
    scheduleId: scheduleId || undefined,
    zarvicContentId: contentId,
  })
  if (!course?.title) throw new ZarvicError(EMPTY_LESSON)
  return normalizeCourseDetail(course)
}

const normalizeCourseDetail = (course: PracticeLesson): LessonDetails => ({
  ...course,
  title: course.title || '课程学习',
  coverUrl: course.detailImgUrl || course.detailImg || '',
  teacherName: course.publisherName || course.teacherName,
  teacherAvatar: course.publisherLogo || course.teacherAvatar,
})

async function loadAudio({ resourceId }: ZarvicRouteScope): Promise<LessonDetails> {
  const audio = await getAudioDetail({ audioId: resourceId })
  if (!audio?.resourceAddress) throw new ZarvicError(EMPTY_LESSON)
  return {
    title: audio.audioTitle || '音频课程',
    coverUrl: audio.audioLogo ?? '',
    audioUrl: audio.resourceAddress,
    content: audio.audioIntroduction,
  }
}
