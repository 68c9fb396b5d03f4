import type { Database } from '../../core/database'
import { getListedLessons } from '../lessons/lessons'

interface SearchableItem {
  id: number
  title: string
}
type GetItems = (db: Database) => SearchableItem[]

/** The content that the search of the home tab covers. The keys are the `type` of the results in the response. */
export const searchSources = new Map<string, GetItems>([
  ['course', () => getListedLessons('course')],
  ['audio', () => getListedLessons('audio')],
  ['publicLecture', () => getListedLessons('publicLecture')],
  ['article', () => getListedLessons('article')],
])

/**
 * Adds the content of another subject to the search. Call this in a file with endpoints, because the server loads all
 * of these files: `addSearchSource('video', (db) => getShortVideos(db))`.
 */
export function addSearchSource(type: string, getItems: GetItems) {
  searchSources.set(type, getItems)
}
