import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { DAY } from '../../core/time'
import type { Database } from '../../core/database'
import { articles as articleTexts } from './texts/articles'
import { body } from './texts/body'
import { columns } from './texts/columns'
import { experts, type Expert } from './texts/experts'
import { eyes } from './texts/eyes'
import { feelings } from './texts/feelings'
import { illness } from './texts/illness'
import { learning } from './texts/learning'
import { lectures as lectureTexts } from './texts/lectures'
import { meals } from './texts/meals'
import { familyClass, growthCamp } from './texts/packages'
import type { PieceText } from './texts/pieceText'
import { sleep } from './texts/sleep'
import { videos as videoTexts } from './texts/videos'
import { minutes } from './texts/minutes'
import { countReportedPlays } from '../player/playbackRecords'
import type { PlayableItem } from '../player/playlists'

/** What members study. Texts and prices stand in `texts/`. */

export type Kind = 'course' | 'article' | 'publicLecture' | 'video' | 'audio'
export interface Piece extends PlayableItem {
  kind: Kind
  expert: Expert
  category: number
  text: string
  video?: { path: string; seconds: number }
  created: number
  /** Learners before this world began. */
  reads: number
  /** The others are sampled, and bought. */
  free: boolean
  /** Of this course alone, in cents; 0 when it isn't sold alone. */
  price: number
  onShelf: boolean
  /** Who holds a lecture. */
  host?: string
  /** The free package that a course belongs to. It has no column then, and stands in no other list. */
  giftId?: number
}

export const categories = [
  { id: 1, name: '睡眠作息', topics: ['sleep', 'baby'] },
  { id: 2, name: '饮食营养', topics: ['food', 'vegetable', 'fruit', 'milk', 'water'] },
  { id: 3, name: '情绪与相处', topics: ['emotion', 'talk', 'family', 'father', 'mother'] },
  { id: 4, name: '学习与习惯', topics: ['study', 'school', 'reading', 'memory', 'phone', 'habit', 'music', 'summer'] },
  { id: 5, name: '身体与运动', topics: ['sport', 'growth', 'posture', 'eyes', 'nature'] },
  { id: 6, name: '生病与护理', topics: ['cold', 'vaccine', 'teeth', 'skin'] },
]

const seconds = new Map(
  (
    JSON.parse(readFileSync(join(import.meta.dirname, '../../media/index.json'), 'utf8')) as Array<{
      file: string
      seconds: number
    }>
  ).map((one) => [one.file, Math.round(one.seconds)]),
)
export function recording(name: string) {
  const file = `${name}.webm`
  const length = seconds.get(file)
  if (!length) throw new Error(`There is no recording ${file}.`)
  return { path: `/media/${file}`, seconds: length }
}

/** From old to new, one every few days; the newest came out `newest` days ago. */
export function publish(
  kind: Kind,
  texts: Array<PieceText & { host?: string }>,
  everyDays: number,
  newest: number,
  columnId?: number,
): Piece[] {
  const column = columns.find(({ id }) => id === columnId)
  return texts.map(
    (
      { id, title, topic, sound, film, cover, expert = column?.expert, free = !column, price = 0, off, text, host },
      i,
    ) => {
      const age = newest + (texts.length - 1 - i) * everyDays
      return {
        id,
        kind,
        title,
        text,
        host,
        free,
        price,
        columnId,
        columnName: column?.name ?? '',
        onShelf: !off,
        audioId: sound ? 50_000 + id : 0,
        ...(sound ? recording(sound) : { path: '', seconds: 0 }),
        video: film ? recording(film) : undefined,
        cover: cover ?? `/static/cover/${topic}-${id % 10}.png`,
        category: categories.find(({ topics }) => topics.includes(topic))!.id,
        expert: experts.find((one) => one.id === expert)!,
        created: Date.now() - age * DAY,
        reads: Math.round((free ? 900 : 300) * (age + 1) ** 0.8 + ((id * 7919) % 1800)),
      }
    },
  )
}

const byColumn: Record<number, PieceText[]> = {
  11: sleep,
  12: meals,
  13: feelings,
  14: body,
  21: illness,
  22: eyes,
  23: learning,
}
const PACKAGE_NAMES = ['Zarvic课堂', '孩子健康成长营']
export const pieces: Piece[] = [
  ...columns.flatMap(({ id }, i) => publish('course', byColumn[id], 7, 1.4 + i, id)),
  ...[familyClass, growthCamp].flatMap((texts, i) =>
    publish('course', texts, 4, 9).map((one) => ({ ...one, giftId: i + 1, columnName: PACKAGE_NAMES[i] })),
  ),
  ...publish('article', articleTexts, 5, 1.3),
  ...publish('publicLecture', lectureTexts, 20, 2.2),
  ...publish('video', videoTexts, 9, 3.1),
  ...publish('audio', minutes, 1, 1),
]

export const pieceOf = (kind: Kind, id: number | string | undefined) =>
  pieces.find((one) => one.kind === kind && one.id === Number(id))
export const columnOf = (id: number | string | undefined) => columns.find((one) => one.id === Number(id))
/** What is offered of a kind, from old to new; of courses also those of one column. */
export const offered = (kind: Kind, columnId?: number) =>
  pieces.filter((one) => one.kind === kind && one.onShelf && !one.giftId && (!columnId || one.columnId === columnId))

/** Learners so far, those of this world included. */
export const readsOf = (db: Database, { kind, id, reads }: Piece) => reads + countReportedPlays(db, kind, id)

/** The most studied of a kind, from the first place on. */
export const ranking = (db: Database, kind: Kind, places: number) =>
  offered(kind)
    .map((one) => ({ id: one.id, showImg: one.cover, title: one.title, readCounts: readsOf(db, one) }))
    .sort((a, b) => b.readCounts - a.readCounts)
    .slice(0, places)

/** What stands before and after a piece among its kind; a course in its column. */
export function neighbours({ kind, id, columnId }: Piece): { pre?: number; next?: number } {
  const row = offered(kind, columnId)
  const at = row.findIndex((one) => one.id === id)
  return at < 0 ? {} : { pre: row[at - 1]?.id, next: row[at + 1]?.id }
}

/** What else a reader may like: an article and two courses of the same category. */
export function recommended({ id, category }: Piece): Piece[] {
  const near = (kind: Kind) => offered(kind).filter((one) => one.category === category && one.id !== id)
  return [
    ...near('article').slice(0, 1),
    ...near('course')
      .sort((a, b) => Number(b.free) - Number(a.free))
      .slice(0, 2),
  ]
}

/** By the numbers that the weekly news and the player give them. */
const NEWS = { course: 1, audio: 3, video: 4, article: 5, publicLecture: 7 }
interface News extends Piece {
  resourceType: number
  writerId: number
}
/** Everything that came out, from old to new. */
export const news = (): News[] =>
  pieces
    .filter(({ onShelf, giftId }) => onShelf && !giftId)
    .map((one) => ({ ...one, resourceType: NEWS[one.kind], writerId: columnOf(one.columnId)?.writerId ?? 1 }))
    .sort((a, b) => a.created - b.created)

export { columns, membership, type Column } from './texts/columns'
export { assistant, experts } from './texts/experts'
export { homePage } from '../home/homePage'
export { html } from './texts/html'
export { pasted } from './texts/pasted'
