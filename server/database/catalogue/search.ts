import type { Database } from '../../core/database'
import { getCatalogueLessons } from '../lessons/lessons'

interface SearchableItem {
  id: number
  title: string
}
type GetItems = (db: Database) => SearchableItem[]

/** What the search of the home tab covers, by the `type` that the results have in the response. */
export const searchSources = new Map<string, GetItems>([
  ['course', () => getCatalogueLessons('course')],
  ['audio', () => getCatalogueLessons('audio')],
  ['publicLecture', () => getCatalogueLessons('publicLecture')],
  ['article', () => getCatalogueLessons('article')],
])

/**
 * Adds the content of another subject to the search. Call this in a file with endpoints, because the server loads all
 * of these files: `addSearchSource('video', (db) => getShortVideos(db))`.
 */
export function addSearchSource(type: string, getItems: GetItems) {
  searchSources.set(type, getItems)
}
