import { POST_LESSON_TYPE } from '../../src/apis/records/circle'
import type { PostTopic } from '../database/circle/post'
import { findCampLesson } from '../database/lessons/camps'
import type { Lesson, LessonKind } from '../database/lessons/lesson'
import { findLesson } from '../database/lessons/lessons'
import { findTeamCourse, findTeamVideo } from '../database/team/lessons'

/** `campId` is only for the lessons of training camps. */
type LessonWithHomework = Lesson & { campId?: number }

/** A kind of lesson for which users can write homework. */
interface HomeworkTarget {
  /** One of `POST_LESSON_TYPE`. Stored in the post, to say what kind of lesson it is about. */
  lessonType: number
  findById(id: number | string): LessonWithHomework | undefined
}

const createTarget = (kind: LessonKind, lessonType: number): HomeworkTarget => ({
  lessonType,
  findById: (id) => findLesson(kind, id),
})

/** The keys are the values of the field `type` in requests. `zarvic` stands for the lessons of training camps. */
export const HOMEWORK_TARGETS = {
  course: createTarget('course', POST_LESSON_TYPE.COURSE),
  article: createTarget('article', POST_LESSON_TYPE.ARTICLE),
  // The same articles, opened from the review of a practical class.
  excellentArticle: createTarget('article', POST_LESSON_TYPE.ARTICLE),
  audio: createTarget('audio', POST_LESSON_TYPE.AUDIO),
  video: createTarget('video', POST_LESSON_TYPE.VIDEO),
  publicLecture: createTarget('publicLecture', POST_LESSON_TYPE.LECTURE),
  zarvic: { lessonType: POST_LESSON_TYPE.CAMP_LESSON, findById: findCampLesson },
  team: { lessonType: POST_LESSON_TYPE.TEAM_COURSE, findById: findTeamCourse },
  teamVideo: { lessonType: POST_LESSON_TYPE.TEAM_VIDEO, findById: findTeamVideo },
} satisfies Record<string, HomeworkTarget>

/** Returns the `topic` of a post under a lesson. `learnerCount` doesn't include users of this mock server. */
export const describeLesson = (lessonType: number, lesson: LessonWithHomework): PostTopic => ({
  lessonType,
  id: lesson.id,
  name: lesson.title,
  picture: lesson.cover,
  learnerCount: lesson.initialStudyCount,
  trainingId: lesson.campId,
})
