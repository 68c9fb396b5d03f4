/**
 * The result of a self-check: how much the person should improve in each direction, and which lessons are recommended
 * for it. A direction (调理方向) is an area of health, such as nutrition. In responses, it is called a "reason".
 */

import { RECOMMENDED_LESSON_TYPE, type FocusArea, type FocusAreaCourse } from '../../src/apis/records/selfCheckResults'
import type { Database } from '../core/database'
import type { Complete } from '../core/endpoints'
import { getListedLessons, getStudyCount } from '../database/lessons/lessons'
import type { Check } from '../database/selfCheck/checks'
import { DIRECTIONS, type Direction } from '../database/selfCheck/items'
import { getAnswers, getOfferedSymptoms } from './answers'

interface DirectionScore {
  name: Direction
  /** The place of the direction in `DIRECTIONS`, counted from 1. Responses call it `parentId` or `colorCode`. */
  position: number
  /** How many symptoms of this direction the person has. */
  symptomCount: number
  /** `symptomCount` in percent of the symptoms of this direction for which the form asks a person of this sex. */
  percentage: number
}

/** Selects the lessons that are recommended for a direction: one audio lesson, followed by courses. */
interface LessonSelection {
  /** See `server/database/lessons/categories.ts`. */
  categoryId: number
  /** The position of the audio lesson in its category. */
  audioIndex: number
  /** The position of the first course in its category. */
  firstCourseIndex: number
}

const MAX_COURSES = 3

/** Where two directions share a category, the second starts `MAX_COURSES` later, so that no lesson appears twice. */
const LESSONS_BY_DIRECTION: Record<Direction, LessonSelection> = {
  毒素: { categoryId: 2, audioIndex: 0, firstCourseIndex: 0 },
  营养: { categoryId: 2, audioIndex: 1, firstCourseIndex: MAX_COURSES },
  循环: { categoryId: 5, audioIndex: 0, firstCourseIndex: 0 },
  体质: { categoryId: 5, audioIndex: 1, firstCourseIndex: MAX_COURSES },
  内分泌: { categoryId: 1, audioIndex: 0, firstCourseIndex: 0 },
  免疫: { categoryId: 6, audioIndex: 0, firstCourseIndex: 0 },
}

/** A further direction, with lessons for everybody who has a bad habit. No symptoms belong to it. */
const HABITS_DIRECTION = { name: '生活习惯', parentId: DIRECTIONS.length + 1, value: 0 }
const HABIT_LESSONS: LessonSelection = { categoryId: 4, audioIndex: 0, firstCourseIndex: 0 }
const MAX_HABIT_LESSONS = 3

export const getSymptomsOfDirection = (check: Check, direction: Direction) =>
  getAnswers(check).symptoms.filter((symptom) => symptom.direction === direction)

export function getDirectionScores(check: Check): DirectionScore[] {
  const offeredSymptoms = getOfferedSymptoms(check)
  return DIRECTIONS.map((name, index) => {
    const symptomCount = getSymptomsOfDirection(check, name).length
    const offeredCount = offeredSymptoms.filter(({ direction }) => direction === name).length
    const percentage = offeredCount ? Math.round((symptomCount / offeredCount) * 100) : 0
    return { name, position: index + 1, symptomCount, percentage }
  })
}

/**
 * Returns the directions with their recommended lessons: at most one lesson for each symptom that the person has in
 * this direction. The last entry is for bad habits.
 */
export function getDirectionsWithLessons(db: Database, check: Check): Complete<FocusArea>[] {
  const directions = getDirectionScores(check).map(({ name, position, percentage, symptomCount }) => ({
    name,
    parentId: position,
    value: percentage,
    courseList: getRecommendedLessons(db, LESSONS_BY_DIRECTION[name], symptomCount),
  }))
  const hasBadHabits = getAnswers(check).badHabits.length > 0
  const habitLessons = hasBadHabits ? getRecommendedLessons(db, HABIT_LESSONS, MAX_HABIT_LESSONS) : []
  return [...directions, { ...HABITS_DIRECTION, courseList: habitLessons }]
}

function getRecommendedLessons(
  db: Database,
  { categoryId, audioIndex, firstCourseIndex }: LessonSelection,
  maxLessons: number,
): Complete<FocusAreaCourse>[] {
  const getLessonsOfCategory = (kind: 'audio' | 'course') =>
    getListedLessons(kind).filter((lesson) => lesson.categoryId === categoryId)
  // A list of one lesson, or an empty list if the category has too few.
  const audioLessons = getLessonsOfCategory('audio').slice(audioIndex, audioIndex + 1)
  const courses = getLessonsOfCategory('course').slice(firstCourseIndex, firstCourseIndex + MAX_COURSES)
  return [...audioLessons, ...courses].slice(0, maxLessons).map((lesson) => ({
    courseId: lesson.id,
    courseType: lesson.kind === 'audio' ? RECOMMENDED_LESSON_TYPE.AUDIO : RECOMMENDED_LESSON_TYPE.COURSE,
    courseName: lesson.title,
    image: lesson.cover,
    number: getStudyCount(db, lesson),
  }))
}
