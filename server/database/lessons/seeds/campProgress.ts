import type { Database } from '../../../core/database'
import { getSeedUser } from '../../../core/users'
import type { CampProgress } from '../campProgress'

// The ids are those of the first camp in `camps.ts`.
const FIRST_STAGE_LESSON_IDS = [7001, 7002, 7003]
const LESSON_WITH_QUIZ_ID = 7002
const SECOND_STAGE_ID = 12

/** Returns the progress that users have made before the mock server starts, by the user's id. */
export function createSeedCampProgress(db: Database): Map<number, CampProgress> {
  const [firstLessonId] = FIRST_STAGE_LESSON_IDS
  const isBeforeQuiz: CampProgress = {
    startedLessonIds: new Set([firstLessonId]),
    finishedLessonIds: new Set([firstLessonId]),
    lessonIdsWithPassedQuiz: new Set(),
    helperIdsByStage: new Map(),
  }
  const needsOneMoreFriend: CampProgress = {
    startedLessonIds: new Set(FIRST_STAGE_LESSON_IDS),
    finishedLessonIds: new Set(FIRST_STAGE_LESSON_IDS),
    lessonIdsWithPassedQuiz: new Set([LESSON_WITH_QUIZ_ID]),
    helperIdsByStage: new Map([[SECOND_STAGE_ID, new Set([getSeedUser(db, 'customer').userId])]]),
  }
  return new Map([
    [getSeedUser(db, 'main').userId, isBeforeQuiz],
    [getSeedUser(db, 'teamLeader').userId, needsOneMoreFriend],
  ])
}
