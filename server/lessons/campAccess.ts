/*
 * Looks up camps and lessons for endpoints and hands them back only after the access checks pass.
 * The checks build on each other: an unlocked lesson must first be published, and a published one
 * must be in an open camp.
 */
import { CAMP_ERROR } from '../../src/apis/records/camps'
import { rejectRequest, rejectWithCode, type Call } from '../core/endpoints'
import { getCampProgress, isUnlocked } from '../database/lessons/campProgress'
import { findCamp, findCampLesson, type Camp, type CampLesson } from '../database/lessons/camps'

/** These functions reject the request if the user may not see the camp or the lesson. */

export function requireOpenCamp(trainingId: number | string): Camp {
  const camp = findCamp(trainingId)
  if (!camp) return rejectWithCode(CAMP_ERROR.CLOSED, '训练营不存在')
  if (!camp.isOpen) return rejectWithCode(CAMP_ERROR.CLOSED, '训练营未开启')
  return camp
}

export function requirePublishedLesson(id: string): CampLesson {
  const lesson = findCampLesson(id)
  if (!lesson) return rejectWithCode(CAMP_ERROR.LESSON_CHANGED, '课程不存在')
  if (!lesson.isPublished) return rejectWithCode(CAMP_ERROR.LESSON_CHANGED, '该课程已下架')
  // The returned camp isn't needed here. The call is made for its rejection, which covers
  // published lessons of closed camps.
  requireOpenCamp(lesson.trainingId)
  return lesson
}

export function requireUnlockedLesson({ db, user }: Pick<Call, 'db' | 'user'>, id: string): CampLesson {
  const lesson = requirePublishedLesson(id)
  if (!isUnlocked(getCampProgress(db, user?.userId), lesson)) rejectRequest('这节课还没有解锁')
  return lesson
}
