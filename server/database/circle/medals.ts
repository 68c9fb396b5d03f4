/** The medals of the mock server's users, who get them for studying and for taking part in events. */

import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'
import { getSeedUser } from '../../core/users'
import { getHomeworkBy } from './posts'

/** `levels` contains what users have to do for each level: finish 5 lessons for the first one, and so on. */
const STUDY_MEDALS = {
  lessons: { title: '好学之星', picture: '/static/medal/study.png', levels: [5, 20, 50] },
  homework: { title: '作业达人', picture: '/static/medal/homework.png', levels: [1, 10, 30] },
  /** Days in a row on which the user has studied. */
  days: { title: '持之以恒', picture: '/static/medal/calendar.png', levels: [7, 21, 100] },
  sharing: { title: '分享使者', picture: '/static/medal/love.png', levels: [1, 5, 15] },
  classes: { title: '圆满结业', picture: '/static/medal/trophy.png', levels: [1, 3, 6] },
}
type MedalKind = keyof typeof STUDY_MEDALS

/** Homework is counted from the user's posts. The other numbers are stored. */
type StoredKind = Exclude<MedalKind, 'homework'>

/** A medal without levels, for taking part in an event. */
interface SouvenirMedal {
  title: string
  picture: string
  year: number
}

interface UserMedals {
  /** What the user has done so far for each medal, such as the number of lessons. */
  progress: Partial<Record<StoredKind, number>>
  souvenirs: SouvenirMedal[]
}

const getMedalsByUser = defineTable((db) => new Map([[getSeedUser(db, 'main').userId, createSeedMedals(db)]]))

function createSeedMedals(db: Database): UserMedals {
  const thisYear = new Date(db.now()).getFullYear()
  return {
    progress: { lessons: 36, days: 12 },
    souvenirs: [
      { title: '春日共读', picture: '/static/medal/book.png', year: thisYear },
      { title: '早睡二十一天', picture: '/static/medal/calm.png', year: thisYear },
      { title: '初次见面', picture: '/static/medal/grow.png', year: thisYear - 1 },
    ],
  }
}

const getMedals = (db: Database, userId: number): UserMedals =>
  getOrCreate(getMedalsByUser(db), userId, () => ({ progress: {}, souvenirs: [] }))

export const getMedalProgress = (db: Database, userId: number) => getMedals(db, userId).progress

export const getSouvenirMedals = (db: Database, userId: number) => getMedals(db, userId).souvenirs

export function addMedalProgress(db: Database, userId: number, kind: StoredKind) {
  const progress = getMedalProgress(db, userId)
  progress[kind] = (progress[kind] ?? 0) + 1
}

export interface StudyMedalState {
  title: string
  picture: string
  /** What each level requires. */
  levels: number[]
  progress: number
  /** The level that the user has reached, from 1. With 0, the user doesn't have the medal yet. */
  reachedLevel: number
}

/** Returns all study medals, including those that the user doesn't have yet. */
export function getStudyMedals(db: Database, userId: number): StudyMedalState[] {
  const allProgress: Partial<Record<MedalKind, number>> = {
    ...getMedalProgress(db, userId),
    homework: getHomeworkBy(db, userId).length,
  }
  return (Object.keys(STUDY_MEDALS) as MedalKind[]).map((kind) => {
    const medal = STUDY_MEDALS[kind]
    const progress = allProgress[kind] ?? 0
    const reachedLevels = medal.levels.filter((requiredProgress) => progress >= requiredProgress)
    return { ...medal, progress, reachedLevel: reachedLevels.length }
  })
}
