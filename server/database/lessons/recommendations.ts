import type { Lesson } from './lesson'
import { getListedLessons } from './lessons'

/** Recommends an article and two courses of the same category as a lesson. Free courses come first. */
export function getRecommendedItems({ id: lessonId, categoryId }: Lesson) {
  const isSimilar = (lesson: Lesson) => lesson.categoryId === categoryId && lesson.id !== lessonId
  const articles = getListedLessons('article').filter(isSimilar)
  const courses = getListedLessons('course').filter(isSimilar)
  const freeCourses = courses.filter(({ isFree }) => isFree)
  const paidCourses = courses.filter(({ isFree }) => !isFree)
  const recommendedLessons = [...articles.slice(0, 1), ...[...freeCourses, ...paidCourses].slice(0, 2)]
  return recommendedLessons.map(({ kind, id, title, cover }) => ({ type: kind, id, title, image: cover }))
}
