import { POST_LESSON_TYPE } from '../../src/apis/records/circle'
import type { About } from '../database/circle/post'
import { findCampLesson } from '../database/lessons/camps'
import type { Lesson, LessonKind } from '../database/lessons/lesson'
import { findLesson } from '../database/lessons/lessons'
import { findTeamCourse, findTeamVideo } from '../database/team/lessons'

/** A kind of lesson for which users can write homework. */
interface HomeworkTarget {
  lessonType: number
  findLesson(id: number | string): (Lesson & { trainingId?: number }) | undefined
}

const createKind = (kind: LessonKind, lessonType: number): HomeworkTarget => ({
  lessonType,
  findLesson: (id) => findLesson(kind, id),
})

/** By the name that the app sends in the field `type`. The app calls the lessons of training camps `zarvic`. */
export const HOMEWORK_TARGETS = {
  course: createKind('course', POST_LESSON_TYPE.COURSE),
  article: createKind('article', POST_LESSON_TYPE.ARTICLE),
  excellentArticle: createKind('article', POST_LESSON_TYPE.ARTICLE),
  audio: createKind('audio', POST_LESSON_TYPE.AUDIO),
  video: createKind('video', POST_LESSON_TYPE.VIDEO),
  publicLecture: createKind('publicLecture', POST_LESSON_TYPE.LECTURE),
  zarvic: { lessonType: POST_LESSON_TYPE.CAMP_LESSON, findLesson: findCampLesson },
  team: { lessonType: POST_LESSON_TYPE.TEAM_COURSE, findLesson: findTeamCourse },
  teamVideo: { lessonType: POST_LESSON_TYPE.TEAM_VIDEO, findLesson: findTeamVideo },
} satisfies Record<string, HomeworkTarget>

/** Describes a lesson in a post about it. */
export function createAboutLesson({ lessonType, findLesson }: HomeworkTarget, id: number | string): About | undefined {
  const lesson = findLesson(id)
  if (!lesson) return undefined
  return {
    lessonType,
    id: lesson.id,
    name: lesson.title,
    picture: lesson.cover,
    learnerCount: lesson.initialStudyCount,
    trainingId: lesson.trainingId,
  }
}
