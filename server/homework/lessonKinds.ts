import { POST_LESSON_TYPE } from '../../src/apis/records/circle'
import type { About } from '../database/circle/post'
import { campLessonOf } from '../database/lessons/camps'
import { pieceOf, type Kind, type Piece } from '../database/lessons/content'
import { findTeamLesson, findTeamVideo } from '../database/team/content'

/** A kind of lesson for which users can write homework. */
interface LessonKind {
  lessonType: number
  findLesson(id: number | string): (Piece & { trainingId?: number }) | undefined
}

const createKind = (kind: Kind, lessonType: number): LessonKind => ({
  lessonType,
  findLesson: (id) => pieceOf(kind, id),
})

/** By the name that the app sends in the field `type`. */
export const LESSON_KINDS = {
  course: createKind('course', POST_LESSON_TYPE.COURSE),
  article: createKind('article', POST_LESSON_TYPE.ARTICLE),
  excellentArticle: createKind('article', POST_LESSON_TYPE.ARTICLE),
  audio: createKind('audio', POST_LESSON_TYPE.AUDIO),
  video: createKind('video', POST_LESSON_TYPE.VIDEO),
  publicLecture: createKind('publicLecture', POST_LESSON_TYPE.LECTURE),
  zarvic: { lessonType: POST_LESSON_TYPE.CAMP_LESSON, findLesson: campLessonOf },
  team: { lessonType: POST_LESSON_TYPE.TEAM_COURSE, findLesson: findTeamLesson },
  teamVideo: { lessonType: POST_LESSON_TYPE.TEAM_VIDEO, findLesson: findTeamVideo },
} satisfies Record<string, LessonKind>

/** Describes a lesson in a post about it. */
export function createAboutLesson({ lessonType, findLesson }: LessonKind, id: number | string): About | undefined {
  const lesson = findLesson(id)
  if (!lesson) return undefined
  return {
    lessonType,
    id: lesson.id,
    name: lesson.title,
    picture: lesson.cover,
    learnerCount: lesson.reads,
    trainingId: lesson.trainingId,
  }
}
