import { readFileSync } from 'node:fs'
import type { World } from '../world'
import { slice } from '../world'
import { articles, columns, courses, experts, lectures, minutes, type LessonText } from './lessons'

export type LessonWord = 'course' | 'audio' | 'article' | 'publicLecture'
export interface Lesson extends LessonText {
  id: number
  word: LessonWord
  /** The recording's own id. */
  audioId: number
  columnId?: number
  expert: number
  cover: string
  /** The recording's path on this server, and its length in seconds. */
  path: string
  seconds: number
  /** How often it was played before this world began. */
  plays: number
  created: number
  /** Heard by everybody; the others belong to a column that is bought. */
  free: boolean
}

const lengths = new Map((JSON.parse(readFileSync(new URL('../media/index.json', import.meta.url), 'utf8')) as Array<{ file: string; seconds: number }>).map(({ file, seconds }) => [file, Math.round(seconds)]))
const DAY = 86_400_000

/** Rows from old to new, one every few days; the newest came out lately. */
function shelf(texts: LessonText[], word: LessonWord, first: number, everyDays: number, more: (i: number) => Partial<Lesson>): Lesson[] {
  return texts.map((lesson, i) => {
    const file = `${lesson.recording}.webm`, age = (texts.length - i) * everyDays
    return {
      ...lesson, word, id: first + i, audioId: 50_000 + first + i, expert: 1 + (i % experts.length), cover: `/static/cover/${lesson.topic}-${(first + i) % 5}.png`,
      path: `/media/${file}`, seconds: lengths.get(file) ?? 40, plays: Math.round(320 * age ** 0.9 + ((first + i) * 7919) % 1800), created: Date.now() - age * DAY, free: true, ...more(i),
    }
  })
}

/** Every lesson there is; ids tell the words apart: courses from 2001, minutes from 3001, articles from 4001, lectures from 5001. */
export const lessons: Lesson[] = [
  ...columns.flatMap(({ id: columnId, expert }, n) => shelf(courses[columnId], 'course', 2001 + n * 10, 7, (i) => ({ columnId, expert, free: i === 0 }))),
  ...shelf(minutes, 'audio', 3001, 1, () => ({})),
  ...shelf(articles, 'article', 4001, 5, () => ({})),
  ...shelf(lectures, 'publicLecture', 5001, 21, () => ({})),
]
export const lessonOf = (word: string, id: number | string) => lessons.find((one) => one.word === word && one.id === Number(id))

interface Listening {
  /** Plays in this world, by `course 2001`. */
  plays: Map<string, number>
  /** What members have studied: seconds and whether to the end, by `member course`. */
  studied: Map<string, { seconds: number; whole: boolean }>
  /** Study time in practical classes, as it was reported. */
  classes: Array<{ studentId: number; activityId: number; courseId: number; seconds: number; whole: boolean }>
  /** Courses of training camps, by member. */
  camp: Map<number, Map<number, 'begun' | 'done'>>
}
export const listening = slice<Listening>(() => ({ plays: new Map(), studied: new Map(), classes: [], camp: new Map() }))

/** All plays of an item: lessons bring a past with them. */
export const playsOf = (world: World, word: string, id: number | string) => (lessonOf(word, id)?.plays ?? 0) + (listening(world).plays.get(`${word} ${id}`) ?? 0)

/** An item as the player needs it. */
export interface Playable {
  id: number
  audioId: number
  title: string
  /** The recording's path on this server; empty when there is none. */
  path: string
  seconds: number
  cover: string
  columnId?: number
  columnName?: string
  /** Team columns: still valid, still offered. */
  canBuy?: boolean
  canShelves?: boolean
  /** Rows of the weekly news. */
  resourceType?: number
}
export interface Asked { world: World; fields: Record<string, string>; userId?: number }
/** The list that an item stands in, from old to new. */
type Shelf = (asked: Asked) => Playable[]

export const playable = (lesson: Lesson): Playable => ({
  ...lesson, columnName: columns.find(({ id }) => id === lesson.columnId)?.name ?? experts.find(({ id }) => id === lesson.expert)!.name,
})
const all = (word: LessonWord): Shelf => () => lessons.filter((one) => one.word === word).map(playable)
const column: Shelf = ({ fields }) => lessons.filter((one) => one.word === 'course' && one.columnId === lessonOf('course', fields.id)?.columnId).map(playable)
const news: Shelf = () => {
  const types = { course: 1, audio: 3, article: 5, publicLecture: 7 }
  return [...lessons].sort((a, b) => a.created - b.created).map((one) => ({ ...playable(one), resourceType: types[one.word] }))
}

const shelves: Record<number, Shelf> = {
  1: column, 2: all('article'), 3: all('audio'), 4: all('publicLecture'), 5: all('course'), 6: all('article'), 7: all('audio'), 8: all('publicLecture'),
  18: all('audio'), 19: all('course'), 20: all('course'), 21: all('audio'), 29: news,
}
/** Families with items of their own say where the player finds them: `shelve(14, ({ world, fields }) => rows)`. */
export const shelve = (kind: number, rows: Shelf) => { shelves[kind] = rows }
export const shelfOf = (kind: number): Shelf => shelves[kind] ?? column
