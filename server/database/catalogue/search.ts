import type { Database } from '../../core/database'
import { getCatalogueLessons } from '../lessons/lessons'

interface Findable {
  id: number
  title: string
}
type Source = (db: Database) => Findable[]

/** What the search looks through, by the word that its rows carry. */
export const sources = new Map<string, Source>(
  (['course', 'audio', 'publicLecture', 'article'] as const).map((kind) => [kind, () => getCatalogueLessons(kind)]),
)

/** Subjects with content of their own say where the search finds it: `findable('video', (world) => rows)`. */
export const findable = (type: string, source: Source) => {
  sources.set(type, source)
}
