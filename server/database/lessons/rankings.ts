import type { Database } from '../../core/database'
import type { LessonKind } from './lesson'
import { getListedLessons, getStudyCount } from './lessons'

/** Returns the lessons of one kind that most users have studied, the most popular first. */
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
