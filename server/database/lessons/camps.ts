import { createLessonSeries } from './createLesson'
import type { Lesson } from './lesson'
import { seedCamps, type SeedCamp, type SeedQuestion, type SeedStage } from './seeds/camps'

/**
 * Training camps: lessons in several stages, which users have to unlock one after the other. In requests and responses,
 * a camp is called a "training". The trainings for which users buy tickets are something else, see
 * `server/database/training`.
 */
export interface Camp extends Omit<SeedCamp, 'stages'> {
  cover: string
  stages: Stage[]
  /** In the order in which users study them. Includes lessons that were withdrawn. */
  lessons: CampLesson[]
}

export interface Stage {
  id: number
  name: string
  /** How many friends have to open the user's invitation to unlock the stage. */
  requiredFriendCount: number
}

export interface CampLesson extends Lesson {
  campId: number
  stage: Stage
  /** The user has to pass this quiz to unlock the lesson. */
  quiz?: SeedQuestion[]
}

export const camps: Camp[] = seedCamps.map(createCamp)

function createCamp(seedCamp: SeedCamp): Camp {
  const { id, topic } = seedCamp
  const stages = seedCamp.stages.map(({ name, requiredFriendCount = 0 }, stageIndex) => ({
    id: id * 10 + stageIndex + 1, // The second stage of camp 1 has the id 12.
    name,
    requiredFriendCount,
  }))
  const lessons = seedCamp.stages.flatMap((seedStage, stageIndex) => {
    // The last stage was published ten days ago, and each earlier one ten days before the next.
    const latestAgeInDays = 10 * (stages.length - stageIndex)
    return createCampLessons(seedCamp, seedStage, stages[stageIndex], latestAgeInDays)
  })
  return { ...seedCamp, cover: `/static/cover/${topic}-${id}.png`, stages, lessons }
}

function createCampLessons(
  seedCamp: SeedCamp,
  seedStage: SeedStage,
  stage: Stage,
  latestAgeInDays: number,
): CampLesson[] {
  const lessons = createLessonSeries('course', seedStage.lessons, { daysBetween: 2, latestAgeInDays })
  return lessons.map((lesson, lessonIndex) => ({
    ...lesson,
    columnName: seedCamp.title, // The player shows the camp in place of a column.
    campId: seedCamp.id,
    stage,
    quiz: seedStage.lessons[lessonIndex].quiz,
  }))
}

/** An id as the app sends it, or as a number. */
type RequestedId = number | string | undefined

export const findCamp = (id: RequestedId) => camps.find((camp) => camp.id === Number(id))

export const findCampLesson = (id: RequestedId) =>
  camps.flatMap(({ lessons }) => lessons).find((lesson) => lesson.id === Number(id))

export const findStage = ({ stages }: Camp, stageId: RequestedId) =>
  stages.find((stage) => stage.id === Number(stageId))

export const getPublishedLessons = ({ lessons }: Camp) => lessons.filter(({ isPublished }) => isPublished)

/** Returns what the app needs to open the camps from the menu of the home tab. */
export function getCampMenuFields() {
  const openCamps = camps.filter(({ isOpen }) => isOpen)
  return {
    /** 0 if all camps are closed. */
    trainingStatus: openCamps.length > 0 ? 1 : 0,
    /** If only one camp is open, the app opens the camp `trainingId` instead of the list of camps. */
    zarvicTrainingCount: openCamps.length,
    trainingId: openCamps[0]?.id,
  }
}
