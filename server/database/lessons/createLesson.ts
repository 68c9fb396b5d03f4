import { DAY } from '../../core/time'
import { findCategoryByTopic } from './categories'
import type { Column } from './columns'
import { getExpert } from './experts'
import type { Lesson, LessonKind } from './lesson'
import { getRecording } from './recordings'
import type { SeedLecture, SeedLesson } from './seeds/seedLesson'

/** Creates lessons from the seed data, in which editors have only written what differs from lesson to lesson. */

const NO_RECORDING = { path: '', seconds: 0 }
/** The audio recording of a lesson has an id of its own, which is higher than the lesson's id by this number. */
const AUDIO_ID_OFFSET = 50_000

interface LessonOptions {
  /** How long ago the lesson was published. */
  ageInDays: number
  /** The column to which a course belongs. */
  column?: Column
}

export function createLesson(
  kind: LessonKind,
  seed: SeedLesson & Partial<SeedLecture>,
  { ageInDays, column }: LessonOptions,
): Lesson {
  const { id, title, topic, text, organizer, audioFile, videoFile } = seed
  // Lessons that belong to no column are free.
  const { hasCover = true, expertId, isFree = !column, price = 0, isPublished = true } = seed
  return {
    id,
    kind,
    title,
    text,
    organizer,
    isFree,
    price,
    isPublished,
    columnId: column?.id,
    columnName: column?.name ?? '',
    audioId: audioFile ? AUDIO_ID_OFFSET + id : 0,
    ...(audioFile ? getRecording(audioFile) : NO_RECORDING),
    video: videoFile ? getRecording(videoFile) : undefined,
    cover: hasCover ? `/static/cover/${topic}-${id % 10}.png` : '',
    categoryId: findCategoryByTopic(topic)!.id,
    // Only the courses of columns can do without an expert of their own.
    expert: getExpert(expertId ?? column!.expertId),
    publishedAt: Date.now() - ageInDays * DAY,
    initialStudyCount: createStudyCount(id, isFree, ageInDays),
  }
}

interface SeriesOptions {
  daysBetween: number
  /** How long ago the latest lesson was published. */
  latestAgeInDays: number
  column?: Column
}

/** Creates lessons that were published at regular intervals. The oldest lesson is the first. */
export function createLessonSeries(
  kind: LessonKind,
  seeds: SeedLesson[],
  { daysBetween, latestAgeInDays, column }: SeriesOptions,
): Lesson[] {
  return seeds.map((seed, i) => {
    const newerLessonCount = seeds.length - 1 - i
    return createLesson(kind, seed, { ageInDays: latestAgeInDays + newerLessonCount * daysBetween, column })
  })
}

/** Lessons that are old or free have been studied by more users. */
function createStudyCount(id: number, isFree: boolean, ageInDays: number): number {
  const firstDayCount = isFree ? 900 : 300
  // Looks random, but is the same whenever the mock server starts.
  const variation = (id * 7919) % 1800
  return Math.round(firstDayCount * (ageInDays + 1) ** 0.8 + variation)
}
