/** The lessons that a user has shared most, for the user's profile. */

import { POST_LESSON_TYPE } from '../../src/apis/records/circle'
import type { SharedContent } from '../../src/apis/records/circleUsers'
import type { Database } from '../core/database'
import type { Complete } from '../core/endpoints'
import { getOrCreate } from '../core/lists'
import type { Post } from '../database/circle/post'
import type { LessonKind } from '../database/lessons/lesson'
import { findLesson } from '../database/lessons/lessons'
import { getShares } from '../database/share/shares'

/** The kinds of lessons that the profile shows. */
const LESSON_KINDS: Partial<Record<string, LessonKind>> = {
  [POST_LESSON_TYPE.COURSE]: 'course',
  [POST_LESSON_TYPE.ARTICLE]: 'article',
  [POST_LESSON_TYPE.AUDIO]: 'audio',
  [POST_LESSON_TYPE.VIDEO]: 'video',
}
const MAX_SHARED_LESSONS = 3

interface ShareCount {
  /** A value of `POST_LESSON_TYPE` as text, or another type for something that isn't a lesson. */
  type: string
  id: string
  count: number
}

/** Counts for each lesson how often the user has shared it, and how often anybody has shared the user's homework. */
function countShares(db: Database, userId: number, homework: Post[]): ShareCount[] {
  const shareCounts = new Map<string, ShareCount>()
  function addShares(type: string, id: string, count: number) {
    const shareCount = getOrCreate(shareCounts, `${type} ${id}`, () => ({ type, id, count: 0 }))
    shareCount.count += count
  }
  for (const { type, id } of getShares(db, userId)) addShares(type, id, 1)
  for (const { topic, shareCount } of homework) {
    if (topic && shareCount) addShares(String(topic.lessonType), String(topic.id), shareCount)
  }
  return [...shareCounts.values()]
}

export function getMostSharedLessons(db: Database, userId: number, homework: Post[]): Complete<SharedContent>[] {
  const rows: Complete<SharedContent>[] = []
  for (const { type, id, count } of countShares(db, userId, homework)) {
    const kind = LESSON_KINDS[type]
    const lesson = kind && findLesson(kind, id)
    if (!lesson) continue
    rows.push({
      resourceType: Number(type),
      resourceId: lesson.id,
      resourceName: lesson.title,
      resourceImg: lesson.cover,
      shareNum: count,
    })
  }
  const mostSharedFirst = rows.sort((a, b) => b.shareNum! - a.shareNum!)
  return mostSharedFirst.slice(0, MAX_SHARED_LESSONS)
}
