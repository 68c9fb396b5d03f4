/** These functions reject the request if the user may not see the camp or the lesson. */

import { CAMP_ERROR } from '../../../src/apis/records/camps'
import { throwRejection, throwRejectionWithCode, type Call } from '../../core/endpoints'
import { getCampProgress, isUnlocked } from './campProgress'
import { findCamp, findCampLesson, type Camp, type CampLesson } from './camps'

export function requireOpenCamp(campId: number | string): Camp {
  const camp = findCamp(campId)
  if (!camp) return throwRejectionWithCode(CAMP_ERROR.CLOSED, '训练营不存在')
  if (!camp.isOpen) return throwRejectionWithCode(CAMP_ERROR.CLOSED, '训练营未开启')
  return camp
}

/** Returns the lesson of a camp. Rejects the request if the lesson isn't published, or its camp isn't open. */
export function requirePublishedLesson(lessonId: string): CampLesson {
  const lesson = findCampLesson(lessonId)
  if (!lesson) return throwRejectionWithCode(CAMP_ERROR.LESSON_CHANGED, '课程不存在')
  if (!lesson.isPublished) return throwRejectionWithCode(CAMP_ERROR.LESSON_CHANGED, '该课程已下架')
  requireOpenCamp(lesson.campId)
  return lesson
}

/**
 * Returns the lesson of a camp, or rejects the request if the user hasn't unlocked it. For guests, only the first
 * lesson is unlocked.
 */
export function requireUnlockedLesson({ db, user }: Pick<Call, 'db' | 'user'>, lessonId: string): CampLesson {
  const lesson = requirePublishedLesson(lessonId)
  if (!isUnlocked(getCampProgress(db, user?.userId), lesson)) throwRejection('这节课还没有解锁')
  return lesson
}
