import { publish, type Piece } from './content'
import { campTexts, type CampText, type QuestionText } from './texts/camps'

/** The training camps. Their lessons stand in no other list. */

export interface Stage {
  id: number
  name: string
  friends: number
}
export interface CampLesson extends Piece {
  trainingId: number
  stage: Stage
  quiz?: QuestionText[]
}
export interface Camp extends Omit<CampText, 'stages'> {
  cover: string
  stages: Stage[]
  /** In the order in which they are learned, withdrawn ones too. */
  lessons: CampLesson[]
}

export const camps: Camp[] = campTexts.map((camp) => {
  const stages = camp.stages.map(({ name, friends = 0 }, i) => ({ id: camp.id * 10 + i + 1, name, friends }))
  const lessons = camp.stages.flatMap((stage, i) =>
    publish('course', stage.lessons, 2, 30 - 10 * i).map((piece, place) => ({
      ...piece,
      columnName: camp.title,
      trainingId: camp.id,
      stage: stages[i],
      quiz: stage.lessons[place].quiz,
    })),
  )
  return { ...camp, cover: `/static/cover/${camp.topic}-${camp.id}.png`, stages, lessons }
})

type Id = number | string | undefined
export const campOf = (id: Id) => camps.find((one) => one.id === Number(id))
export const campLessonOf = (id: Id) => camps.flatMap(({ lessons }) => lessons).find((one) => one.id === Number(id))
export const lessonsOf = ({ lessons }: Camp) => lessons.filter(({ onShelf }) => onShelf)

/** What the home tab's menu needs to know: a single open camp is opened at once. */
export function campsForMenu() {
  const open = camps.filter((one) => one.open)
  return { trainingStatus: Number(open.length > 0), zarvicTrainingCount: open.length, trainingId: open[0]?.id }
}
