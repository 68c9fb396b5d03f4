import { createLessonSeries } from './createLesson'
import type { Lesson } from './lesson'
import { seedCamps, type SeedCamp, type SeedQuestion } from './seeds/camps'

/**
 * Training camps: lessons in several stages, which users have to unlock one after the other. The app sends the id of a
 * camp as `trainingId`. The trainings for which users buy tickets are something else, see `server/database/training`.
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
  /** How many friends have to help the user before the stage opens. */
  requiredFriends: number
}

export interface CampLesson extends Lesson {
  trainingId: number
  stage: Stage
  /** The user has to pass this quiz to unlock the lesson. */
  quiz?: SeedQuestion[]
}

export const camps: Camp[] = seedCamps.map((camp) => {
  const stages = camp.stages.map(({ name, requiredFriends = 0 }, i) => ({
    id: camp.id * 10 + i + 1,
    name,
    requiredFriends,
  }))
  const lessons = stages.flatMap((stage, i) => createCampLessons(camp, stage, i))
  return { ...camp, cover: `/static/cover/${camp.topic}-${camp.id}.png`, stages, lessons }
})

function createCampLessons(camp: SeedCamp, stage: Stage, stageIndex: number): CampLesson[] {
  const seeds = camp.stages[stageIndex].lessons
  const lessons = createLessonSeries('course', seeds, { daysBetween: 2, latestAgeInDays: 30 - 10 * stageIndex })
  return lessons.map((lesson, i) => ({
    ...lesson,
    columnName: camp.title,
    trainingId: camp.id,
    stage,
    quiz: seeds[i].quiz,
  }))
}

type Id = number | string | undefined
export const findCamp = (id: Id) => camps.find((camp) => camp.id === Number(id))

export const findCampLesson = (id: Id) =>
  camps.flatMap(({ lessons }) => lessons).find((lesson) => lesson.id === Number(id))

export const findStage = ({ stages }: Camp, stageId: Id) => stages.find((stage) => stage.id === Number(stageId))

export const getPublishedLessons = ({ lessons }: Camp) => lessons.filter(({ isPublished }) => isPublished)

/**
 * The fields for the menu of the home tab. If only one camp is open, the menu leads directly to that camp. In spite of
 * the name `zarvicTrainingCount`, the camps have nothing to do with the class programme, which is also called Zarvic.
 */
export function getCampMenuFields() {
  const openCamps = camps.filter(({ isOpen }) => isOpen)
  return {
    trainingStatus: Number(openCamps.length > 0),
    zarvicTrainingCount: openCamps.length,
    trainingId: openCamps[0]?.id,
  }
}
