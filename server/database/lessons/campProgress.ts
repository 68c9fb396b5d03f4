import { UNLOCK_REQUIREMENT } from '../../../src/apis/records/camps'
import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'
import { findUser } from '../../core/users'
import { findCamp, getPublishedLessons, type CampLesson, type Stage } from './camps'
import { createSeedCampProgress } from './seeds/campProgress'

/** Which lessons of training camps a user has studied, and what they have done to unlock others. */
export interface CampProgress {
  startedLessonIds: Set<number>
  finishedLessonIds: Set<number>
  lessonIdsWithPassedQuiz: Set<number>
  /** The ids of the friends who have opened the user's invitation, by the id of the stage. */
  helperIdsByStage: Map<number, Set<number>>
}

const createEmptyProgress = (): CampProgress => ({
  startedLessonIds: new Set(),
  finishedLessonIds: new Set(),
  lessonIdsWithPassedQuiz: new Set(),
  helperIdsByStage: new Map(),
})

/** The progress of each user, by the user's id. */
const getAllCampProgress = defineTable(createSeedCampProgress)

/** Returns the progress of a user. For guests, this is an empty record that isn't stored. */
export function getCampProgress(db: Database, userId: number | undefined): CampProgress {
  if (userId === undefined) return createEmptyProgress()
  return getOrCreate(getAllCampProgress(db), userId, createEmptyProgress)
}

/** Returns the ids of the friends who have helped the user to unlock a stage. */
export const getHelperIds = ({ helperIdsByStage }: CampProgress, stage: Stage): number[] => [
  ...(helperIdsByStage.get(stage.id) ?? []),
]

/**
 * Records that a friend has opened a user's invitation, which helps the user to unlock the stage. Does nothing if the
 * inviter doesn't exist, has opened their own invitation, or needs no more help.
 */
export function addHelper(db: Database, inviterId: number, friendId: number, stage: Stage) {
  if (inviterId === friendId || !findUser(db, inviterId)) return
  const { helperIdsByStage } = getCampProgress(db, inviterId)
  const helperIds = getOrCreate(helperIdsByStage, stage.id, () => new Set())
  if (helperIds.size < stage.requiredFriendCount) helperIds.add(friendId)
}

type UnlockRequirement = (typeof UNLOCK_REQUIREMENT)[keyof typeof UNLOCK_REQUIREMENT]

/**
 * Returns what the user still has to do to unlock a lesson, which has to be published. The first lesson of a camp is
 * always unlocked.
 */
export function getUnlockRequirement(progress: CampProgress, lesson: CampLesson): UnlockRequirement {
  const lessons = getPublishedLessons(findCamp(lesson.campId)!)
  const lessonIndex = lessons.indexOf(lesson)
  if (lessonIndex === 0) return UNLOCK_REQUIREMENT.NONE
  const previousLesson = lessons[lessonIndex - 1]
  if (!progress.finishedLessonIds.has(previousLesson.id)) return UNLOCK_REQUIREMENT.PREVIOUS_LESSONS

  const needsFriends = getHelperIds(progress, lesson.stage).length < lesson.stage.requiredFriendCount
  if (needsFriends) return UNLOCK_REQUIREMENT.INVITE
  const needsQuiz = lesson.quiz && !progress.lessonIdsWithPassedQuiz.has(lesson.id)
  return needsQuiz ? UNLOCK_REQUIREMENT.QUIZ : UNLOCK_REQUIREMENT.NONE
}

export const isUnlocked = (progress: CampProgress, lesson: CampLesson) =>
  getUnlockRequirement(progress, lesson) === UNLOCK_REQUIREMENT.NONE

/** Returns how many users have started a lesson: the invented number of the seed data, plus the users of this server. */
export function getCampLessonStudyCount(db: Database, { id, initialStudyCount }: CampLesson): number {
  const allProgress = [...getAllCampProgress(db).values()]
  const startedCount = allProgress.filter(({ startedLessonIds }) => startedLessonIds.has(id)).length
  return initialStudyCount + startedCount
}
