/*
 * Keeps progress in two records in storage, reading the current record and writing it back whole
 * on each change. `savedProgress.ts` uses the same storage keys and entry formats, so both have to
 * change together.
 */
import type { ItemId } from '@/apis/records/player'
import { storage } from '@/platform/storage'
import type { Item } from './state'

/** Where a course was left, one place for each column; and the lesson last studied in a column. */

const POSITIONS = 'audioPositionData'
const LESSONS = 'scrollPositionsData'
const COURSE = 1

type Known = Pick<Item, 'id' | 'type' | 'columnId'>
/**
 * The closing `audio` keeps column 5 from also matching the keys of column 52.
 */
const inColumn = ({ type, columnId }: Known) => `type${type}columnId${columnId}audio`
/**
 * Course 7 in column 5 gets `type1columnId5audio7`. Without a column it gets `type11audio7`, where
 * the first 1 is fixed and the second is the type.
 */
const keyOf = (item: Known) => (item.columnId ? inColumn(item) + item.id : `type1${item.type}audio${item.id}`)
const positions = () => storage.get<Record<string, number>>(POSITIONS) ?? {}

export const rememberedPosition = (item: Known): number => (item.type === COURSE ? (positions()[keyOf(item)] ?? 0) : 0)

export function rememberPosition(item: Known, seconds: number) {
  if (item.type !== COURSE) return
  // Without a column, all other entries stay.
  const others = Object.entries(positions()).filter(([key]) => !item.columnId || !key.startsWith(inColumn(item)))
  storage.set(POSITIONS, { ...Object.fromEntries(others), [keyOf(item)]: seconds })
}

export function forgetPosition(item: Known) {
  const { [keyOf(item)]: gone, ...others } = positions()
  if (gone !== undefined) storage.set(POSITIONS, others)
}

const lessons = () => storage.get<Record<string, number>>(LESSONS) ?? {}

export const lastLesson = (columnId: ItemId): number | undefined => lessons()[`scroll-position${columnId}`]

export function rememberLesson(columnId: ItemId, courseId: ItemId) {
  // An empty id or the number 0 is not saved.
  if (columnId && courseId) storage.set(LESSONS, { ...lessons(), [`scroll-position${columnId}`]: Number(courseId) })
}
