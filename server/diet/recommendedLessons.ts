/*
 * Builds a short list of lessons from one category, at most three courses followed by at most two
 * audio lessons. Only courses get a `teacherId`, looked up through their column, and it stays
 * undefined if the column isn't found.
 */
import { DIET_LESSON_TYPE, type DietLesson } from '../../src/apis/records/diet'
import type { Complete } from '../core/endpoints'
import { findColumn } from '../database/lessons/columns'
import { getListedLessons } from '../database/lessons/lessons'

const NUTRITION_CATEGORY_ID = 2

/** Returns the lessons that the food diary recommends: the first ones about nutrition in the catalogue. */
export function getRecommendedLessons(): Complete<DietLesson>[] {
  const getNutritionLessons = (kind: 'audio' | 'course') =>
    getListedLessons(kind).filter(({ categoryId }) => categoryId === NUTRITION_CATEGORY_ID)
  // Filtering comes before slicing, so lessons of other categories don't use up places.
  const courses = getNutritionLessons('course').slice(0, 3)
  const audios = getNutritionLessons('audio').slice(0, 2)
  return [
    ...courses.map(({ id, title, columnId }) => ({
      id,
      name: title,
      type: DIET_LESSON_TYPE.COURSE,
      teacherId: findColumn(columnId)?.writerId,
    })),
    ...audios.map(({ id, title }) => ({ id, name: title, type: DIET_LESSON_TYPE.AUDIO, teacherId: undefined })),
  ]
}
