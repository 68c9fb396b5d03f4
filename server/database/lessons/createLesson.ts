/** Creates lessons from the seed data, which only contain what differs from lesson to lesson. */

import { DAY } from '../../core/time'
import { getCategoryId } from './categories'
import type { Column } from './columns'
import { getExpert } from './experts'
import type { Lesson, LessonKind } from './lesson'
import { getRecording } from './recordings'
import type { SeedLesson } from './seeds/seedLesson'

const NO_RECORDING = { path: '', seconds: 0 }
/** The audio recording of a lesson has an id of its own, which is higher than the lesson's id by this number. */
const AUDIO_ID_OFFSET = 50_000

interface LessonOptions {
  /** How long ago the lesson was published. */
  ageInDays: number
  /** The column to which a course belongs. */
  column?: Column
}

export function createLesson(kind: LessonKind, seed: SeedLesson, { ageInDays, column }: LessonOptions): Lesson {
  const { id, title, topic, text, organizer, audioFile, videoFile } = seed
  // Lessons that belong to no column are free.
  const { hasCover = true, isFree = !column, price = 0, isPublished = true } = seed
  const audio = audioFile ? getRecording(audioFile) : NO_RECORDING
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
    audioId: audioFile ? AUDIO_ID_OFFSET + id : 0,
    path: audio.path,
    seconds: audio.seconds,
    video: videoFile ? getRecording(videoFile) : undefined,
    // The mock server draws a picture for any number, so lessons on the same topic have different covers.
    cover: hasCover ? `/static/cover/${topic}-${id % 10}.png` : '',
    categoryId: getCategoryId(topic),
    expert: getExpert(expertId),
    publishedAt: Date.now() - ageInDays * DAY,
    initialStudyCount: getInitialStudyCount(id, isFree, ageInDays),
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
  return seeds.map((seed, index) => {
    const newerLessonCount = seeds.length - 1 - index
    return createLesson(kind, seed, { ageInDays: latestAgeInDays + newerLessonCount * daysBetween, column })
  })
}

/** Returns a higher number for old lessons and for free ones, since more users have studied them. */
function getInitialStudyCount(id: number, isFree: boolean, ageInDays: number): number {
  const firstDayCount = isFree ? 900 : 300
  // Looks random, but is the same whenever the mock server starts.
  const variation = (id * 7919) % 1800
  return Math.round(firstDayCount * (ageInDays + 1) ** 0.8 + variation)
}
