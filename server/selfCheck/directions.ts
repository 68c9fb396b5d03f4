import { RECOMMENDED_LESSON_TYPE, type CheckReason, type ReasonCourse } from '../../src/apis/records/selfCheck'
import type { Database } from '../core/database'
import type { Complete } from '../core/endpoints'
import { getCatalogueLessons, getStudyCount } from '../database/lessons/lessons'
import type { Check } from '../database/selfCheck/checks'
import { getForm } from '../database/selfCheck/forms'
import { DIRECTIONS, getItems, type Direction } from '../database/selfCheck/items'
import { getAnswers } from './answers'

/**
 * The result of a self-check: the directions in which a person should improve, such as nutrition, and lessons about
 * these directions. The person's symptoms decide which they are.
 */

export const getSymptomsOf = (check: Check, direction: Direction) =>
  getAnswers(check).symptoms.filter((symptom) => symptom.direction === direction)

export interface DirectionScore {
  name: Direction
  /** The number of the direction, counted from 1. The name is the server's. */
  parentId: number
  symptomCount: number
  /** How many of the direction's symptoms the person has, in percent. */
  value: number
}

export function getDirections(check: Check): DirectionScore[] {
  const allSymptoms = getItems(getForm(check.formId).symptoms)
  return DIRECTIONS.map((name, index) => {
    const symptomCount = getSymptomsOf(check, name).length
    const maxCount = allSymptoms.filter(({ direction }) => direction === name).length
    const value = maxCount ? Math.round((symptomCount / maxCount) * 100) : 0
    return { name, parentId: index + 1, symptomCount, value }
  })
}

/** Selects the lessons that are recommended for a direction: one audio lesson, followed by courses. */
interface LessonChoice {
  /** See `server/database/lessons/categories.ts`. */
  categoryId: number
  /** The position of the audio lesson in its category. */
  audioIndex: number
  /** The position of the first course in its category. The courses after it are recommended as well. */
  firstCourseIndex: number
}
/** Directions with the same category have different lessons. */
const LESSON_CHOICES: Record<Direction, LessonChoice> = {
  毒素: { categoryId: 2, audioIndex: 0, firstCourseIndex: 0 },
  营养: { categoryId: 2, audioIndex: 1, firstCourseIndex: 3 },
  循环: { categoryId: 5, audioIndex: 0, firstCourseIndex: 0 },
  体质: { categoryId: 5, audioIndex: 1, firstCourseIndex: 3 },
  内分泌: { categoryId: 1, audioIndex: 0, firstCourseIndex: 0 },
  免疫: { categoryId: 6, audioIndex: 0, firstCourseIndex: 0 },
}

/** Everybody with a bad habit also gets lessons about habits. No symptoms belong to this direction. */
const HABITS_DIRECTION = { name: '生活习惯', parentId: 7, value: 0 }
const HABIT_LESSONS: LessonChoice = { categoryId: 4, audioIndex: 0, firstCourseIndex: 0 }
const MAX_HABIT_LESSONS = 3

/** Returns the directions with their lessons, as the server sends them. There are as many lessons as symptoms. */
export function getReasons(db: Database, check: Check): Complete<CheckReason>[] {
  const reasons = getDirections(check).map(({ name, parentId, value, symptomCount }) => ({
    name,
    parentId,
    value,
    courseList: getLessons(db, LESSON_CHOICES[name], symptomCount),
  }))
  const hasBadHabits = getAnswers(check).badHabits.length > 0
  const habitLessons = hasBadHabits ? getLessons(db, HABIT_LESSONS, MAX_HABIT_LESSONS) : []
  return [...reasons, { ...HABITS_DIRECTION, courseList: habitLessons }]
}

function getLessons(db: Database, choice: LessonChoice, maxCount: number): Complete<ReasonCourse>[] {
  const { categoryId, audioIndex, firstCourseIndex } = choice
  const getLessonsOfCategory = (kind: 'audio' | 'course') =>
    getCatalogueLessons(kind).filter((lesson) => lesson.categoryId === categoryId)
  const audioLessons = getLessonsOfCategory('audio').slice(audioIndex, audioIndex + 1)
  const courses = getLessonsOfCategory('course').slice(firstCourseIndex)
  return [...audioLessons, ...courses].slice(0, maxCount).map((lesson) => ({
    courseId: lesson.id,
    courseType: lesson.kind === 'audio' ? RECOMMENDED_LESSON_TYPE.AUDIO : RECOMMENDED_LESSON_TYPE.COURSE,
    courseName: lesson.title,
    image: lesson.cover,
    number: getStudyCount(db, lesson),
  }))
}
