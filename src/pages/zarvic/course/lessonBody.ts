/*
 * Fetches what a lesson shows and gives courses and recordings one shape, although their records
 * name the fields differently. `loadBody` picks the request by `resourceType`; a course then goes
 * through `normalizeCourseDetail`, while a recording is mapped in place. An answer without its key
 * field, the title of a course or the address of a recording, is thrown as a `ZarvicError`.
 */
import { practiceCourseDetail } from '@/apis/practice'
import type { PracticeLesson } from '@/apis/records/practice'
import { getAudioDetail } from '@/apis/study'
import { ZarvicError } from '@/features/programme/errors'
import type { ZarvicRouteScope } from '@/features/programme/lookup'

export const EMPTY_LESSON = 'EMPTY_COURSE_DETAIL'

export interface LessonBody {
  title: string
  coverUrl: string
  teacherName?: string
  teacherAvatar?: string
  audioUrl?: string
  content?: string
}

/**
 * The spread has to come first so that the fallbacks below it win. Name and picture fall back
 * separately: a publisher with a name but no logo appears with the teacher's avatar.
 */
const normalizeCourseDetail = (detail: PracticeLesson): LessonBody => ({
  ...detail,
  title: detail.title || '课程学习',
  coverUrl: detail.detailImgUrl || detail.detailImg || '',
  teacherName: detail.publisherName || detail.teacherName,
  teacherAvatar: detail.publisherLogo || detail.teacherAvatar,
})

/** Nothing for films and illustrated texts, whose components load their own. */
export async function loadBody(scope: ZarvicRouteScope): Promise<LessonBody | undefined> {
  const { resourceType, resourceId, studentId, activityId, scheduleId, contentId } = scope
  if (resourceType === 'COURSE') {
    // A `scheduleId` of 0 is sent as `undefined`.
    const asked = {
      courseId: resourceId,
      studentId,
      activityId,
      scheduleId: scheduleId || undefined,
      zarvicContentId: contentId,
    }
    const detail = await practiceCourseDetail(asked)
    if (!detail?.title) throw new ZarvicError(EMPTY_LESSON)
    return normalizeCourseDetail(detail)
  }
  if (resourceType !== 'AUDIO') return undefined
  const audio = await getAudioDetail({ audioId: resourceId })
  if (!audio?.resourceAddress) throw new ZarvicError(EMPTY_LESSON)
  return {
    title: audio.audioTitle || '音频课程',
    coverUrl: audio.audioLogo ?? '',
    audioUrl: audio.resourceAddress,
    content: audio.audioIntroduction,
  }
}
