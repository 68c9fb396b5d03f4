import { POST_LESSON_TYPE } from '../../src/apis/records/circle'
import type { PostTopic } from '../database/circle/post'
import { findCampLesson } from '../database/lessons/camps'
import type { Lesson, LessonKind } from '../database/lessons/lesson'
import { findLesson } from '../database/lessons/lessons'
import { findTeamCourse, findTeamVideo } from '../database/team/lessons'

/** A lesson for which users can write homework. Only the lessons of training camps have a `campId`. */
type HomeworkLesson = Lesson & { campId?: number }

/** Where to find the lessons of one type. */
interface LessonSource {
  /** How posts store the type of the lesson that they are about. */
  lessonType: (typeof POST_LESSON_TYPE)[keyof typeof POST_LESSON_TYPE]
  findById(id: number | string): HomeworkLesson | undefined
}

const createSource = (kind: LessonKind, lessonType: LessonSource['lessonType']): LessonSource => ({
  lessonType,
  findById: (id) => findLesson(kind, id),
})

/** The keys are the values of the field `type` in requests about homework. */
export const LESSON_SOURCES = {
  course: createSource('course', POST_LESSON_TYPE.COURSE),
  article: createSource('article', POST_LESSON_TYPE.ARTICLE),
  // The same articles. The app sends this type if the user has opened the article from the review of a practical class.
  excellentArticle: createSource('article', POST_LESSON_TYPE.ARTICLE),
  audio: createSource('audio', POST_LESSON_TYPE.AUDIO),
  video: createSource('video', POST_LESSON_TYPE.VIDEO),
  publicLecture: createSource('publicLecture', POST_LESSON_TYPE.LECTURE),
  // The lessons of training camps
  zarvic: { lessonType: POST_LESSON_TYPE.CAMP_LESSON, findById: findCampLesson },
  team: { lessonType: POST_LESSON_TYPE.TEAM_COURSE, findById: findTeamCourse },
  teamVideo: { lessonType: POST_LESSON_TYPE.TEAM_VIDEO, findById: findTeamVideo },
} satisfies Record<string, LessonSource>

/** Returns the `topic` of a post about a lesson. Its `learnerCount` leaves out the users of this mock server. */
export const createPostTopic = ({ lessonType }: LessonSource, lesson: HomeworkLesson): PostTopic => ({
  lessonType,
  id: lesson.id,
  name: lesson.title,
  picture: lesson.cover,
  learnerCount: lesson.initialStudyCount,
  trainingId: lesson.campId,
})
