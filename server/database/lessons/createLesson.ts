/** Creates lessons from the seed data, which only contain what differs from lesson to lesson. */

import { DAY } from '../../core/time'
import { getCategoryId } from './categories'
import type { Column } from './columns'
import { getExpert } from './experts'
import type { Lesson, LessonKind } from './lesson'
import { getRecording } from './recordings'
import type { SeedLesson } from './seeds/seedLesson'

/** Audio recordings have ids of their own: the id of the lesson plus this number. */
const AUDIO_ID_OFFSET = 50_000

interface LessonOptions {
  /** How long ago the lesson was published. */
  ageInDays: number
  /** The column to which a course belongs. */
  column?: Column
}

export function createLesson(kind: LessonKind, seed: SeedLesson, { ageInDays, column }: LessonOptions): Lesson {
  const { id, title, topic, text, organizer, placeholderAudio, videoFile } = seed
  const { hasCover = true, price = 0, isPublished = true } = seed
  const isFree = price === 0
  const audio = placeholderAudio ? getRecording(placeholderAudio) : undefined
  const expertId = seed.expertId ?? column?.expertId
  if (!expertId) throw new Error(`Lesson ${id} belongs to no column, so it has to name its expert.`)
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
    audioId: audio ? AUDIO_ID_OFFSET + id : 0,
    audioPath: audio?.path ?? '',
    audioSeconds: audio?.seconds ?? 0,
    video: videoFile ? getRecording(videoFile) : undefined,
    // The number selects a variant of the drawing, so that lessons on the same topic have different covers.
    cover: hasCover ? `/static/cover/${topic}-${id}.png` : '',
    categoryId: getCategoryId(topic),
    expert: getExpert(expertId),
    publishedAt: Date.now() - ageInDays * DAY,
    initialStudyCount: inventStudyCount(id, isFree, ageInDays),
  }
}

interface SeriesOptions {
  daysBetween: number
  /** How long ago the latest lesson was published. */
  latestAgeInDays: number
  column?: Column
}

/** Creates lessons that were published at regular intervals. The first of the `seeds` has to be the oldest lesson. */
export function createLessonSeries(
  kind: LessonKind,
  seeds: SeedLesson[],
  { daysBetween, latestAgeInDays, column }: SeriesOptions,
): Lesson[] {
  return seeds.map((seed, index) => {
    const newerLessonCount = seeds.length - 1 - index
    return createLesson(kind, seed, { ageInDays: latestAgeInDays + newerLessonCount * daysBetween, column })
  })
}

/** Returns a number that is usually higher for old lessons and for free ones, because more users have studied them. */
function inventStudyCount(id: number, isFree: boolean, ageInDays: number): number {
  const firstDayCount = isFree ? 900 : 300
  // The exponent is below 1 because fewer users study a lesson on each further day.
  const expectedCount = firstDayCount * (ageInDays + 1) ** 0.8
  // Looks random, but is always the same for the same lesson. 7919 is a prime number.
  const variation = (id * 7919) % 1800
  return Math.round(expectedCount + variation)
}
