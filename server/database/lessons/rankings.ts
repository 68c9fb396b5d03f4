import type { Database } from '../../core/database'
import type { LessonKind } from './lesson'
import { getListedLessons, getStudyCount } from './lessons'

/** Returns the most popular lessons of one kind. The lesson that the most users have studied comes first. */
export const getRankingRows = (db: Database, kind: LessonKind, maxLength: number) =>
  getListedLessons(kind)
    .map((lesson) => ({
      id: lesson.id,
      showImg: lesson.cover,
      title: lesson.title,
      readCounts: getStudyCount(db, lesson),
    }))
    .sort((a, b) => b.readCounts - a.readCounts)
    .slice(0, maxLength)
