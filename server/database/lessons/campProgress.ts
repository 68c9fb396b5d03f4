import { UNLOCK_REQUIREMENT } from '../../../src/apis/records/camps'
import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'
import { findUser, getUsers } from '../../core/users'
import { findCamp, getPublishedLessons, type CampLesson, type Stage } from './camps'

/** Which lessons of training camps a user has studied, and what they have done to unlock others. */
export interface CampProgress {
  startedLessonIds: Set<number>
  finishedLessonIds: Set<number>
  /** The lessons that the user has unlocked with a quiz. */
  passedQuizLessonIds: Set<number>
  /** The ids of the friends who have opened the user's invitation, by the id of the stage. */
  helpersByStage: Map<number, Set<number>>
}

const createProgress = (): CampProgress => ({
  startedLessonIds: new Set(),
  finishedLessonIds: new Set(),
  passedQuizLessonIds: new Set(),
  helpersByStage: new Map(),
})

const SECOND_STAGE_ID = 12

/** The progress of each user, by the user's id. */
const getAllCampProgress = defineTable((db) => {
  const [firstUser, secondUser, thirdUser] = getUsers(db).all
  /** The first user has to pass a quiz to unlock the next lesson. */
  const beforeQuiz: CampProgress = {
    ...createProgress(),
    startedLessonIds: new Set([7001]),
    finishedLessonIds: new Set([7001]),
  }
  /** The second user has finished the first stage, and needs the help of one more friend for the next stage. */
  const beforeSecondStage: CampProgress = {
    startedLessonIds: new Set([7001, 7002, 7003]),
    finishedLessonIds: new Set([7001, 7002, 7003]),
    passedQuizLessonIds: new Set([7002]),
    helpersByStage: new Map([[SECOND_STAGE_ID, new Set([thirdUser.userId])]]),
  }
  return new Map([
    [firstUser.userId, beforeQuiz],
    [secondUser.userId, beforeSecondStage],
  ])
})

/** Returns the progress of a user. Guests are at the beginning, and nothing is stored for them. */
export function getCampProgress(db: Database, userId: number | undefined): CampProgress {
  if (userId === undefined) return createProgress()
  return getOrCreate(getAllCampProgress(db), userId, createProgress)
}

/** Returns the ids of the friends who have helped the user to unlock a stage. */
export const getHelpers = ({ helpersByStage }: CampProgress, stage: Stage): number[] => [
  ...(helpersByStage.get(stage.id) ?? []),
]

/** The friend has opened the invitation that the sharer has sent, which helps the sharer to unlock the stage. */
export function addHelper(db: Database, sharerId: number, friendId: number, stage: Stage) {
  if (sharerId === friendId || !findUser(db, sharerId)) return
  const sharerProgress = getCampProgress(db, sharerId)
  const helpers = getHelpers(sharerProgress, stage)
  if (helpers.length >= stage.requiredFriends) return
  sharerProgress.helpersByStage.set(stage.id, new Set([...helpers, friendId]))
}

/** Returns what the user still has to do to unlock a lesson. The first lesson of a camp is always unlocked. */
export function getUnlockVerdict(progress: CampProgress, lesson: CampLesson): number {
  const lessons = getPublishedLessons(findCamp(lesson.trainingId)!)
  const previousLesson = lessons[lessons.indexOf(lesson) - 1]
  if (!previousLesson) return UNLOCK_REQUIREMENT.NONE
  if (!progress.finishedLessonIds.has(previousLesson.id)) return UNLOCK_REQUIREMENT.IN_ORDER

  const needsFriends = getHelpers(progress, lesson.stage).length < lesson.stage.requiredFriends
  if (needsFriends) return UNLOCK_REQUIREMENT.INVITE
  const needsQuiz = lesson.quiz && !progress.passedQuizLessonIds.has(lesson.id)
  return needsQuiz ? UNLOCK_REQUIREMENT.QUIZ : UNLOCK_REQUIREMENT.NONE
}

export const isUnlocked = (progress: CampProgress, lesson: CampLesson) =>
  getUnlockVerdict(progress, lesson) === UNLOCK_REQUIREMENT.NONE

/** Returns how many users have started to study a lesson. */
export function getCampStudyCount(db: Database, { id, initialStudyCount }: CampLesson): number {
  const startedBy = [...getAllCampProgress(db).values()].filter(({ startedLessonIds }) => startedLessonIds.has(id))
  return initialStudyCount + startedBy.length
}
