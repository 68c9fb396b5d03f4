/**
 * The points that students earn in the class programme, in which parents study for a "parenting license". They need a
 * certain number of points to get the license. The ledger has an entry for each award, and totals and rankings are
 * calculated from these entries.
 */

import { sumBy } from '../../core/lists'
import { DAY } from '../../core/time'
import type { Student } from '../practice/activities'
import type { Day } from './periods'

/** The texts are what the app shows. */
export const POINT_RULES = {
  course: { points: 2, title: '完成课程', description: '每学完一节课' },
  homework: { points: 5, title: '提交作业', description: '每节课的作业计一次，删除后扣回' },
  reframe: { points: 3, title: '转念训练', description: '每完成一次训练' },
  profile: { points: 5, title: '完善学员资料', description: '每期一次' },
  fish: { points: 1, title: '收到小鱼', description: '同学每送来一条小鱼' },
  featured: { points: 5, title: '作业入选精选', description: '由教练选出' },
  /** For commenting on the homework of a classmate. */
  review: { points: 1, title: '点评同学作业', description: '每篇作业计一次' },
  /** For a comment that somebody has written on the student's homework. */
  reviewed: { points: 1, title: '作业获得点评', description: '每篇作业计一次' },
  dailyChampion: { points: 3, title: '每日之星', description: '当天积分全班第一' },
  exam: { points: 10, title: '通过结业考试', description: '每期只奖励一次' },
}
export type PointType = keyof typeof POINT_RULES

interface LedgerEntry {
  /** Newer entries have higher ids. */
  id: number
  studentId: number
  type: PointType
  /**
   * The id of the content item, homework, gift or day for which the student gets the points. Each type of points has
   * one kind of source, so ids of different kinds can't be confused.
   */
  sourceId: number
  /** The name of the source, as the app shows it. */
  sourceName: string
  earnedAt: number
  points: number
}
export type Ledger = LedgerEntry[]

interface Award extends Pick<LedgerEntry, 'type' | 'sourceId' | 'sourceName' | 'earnedAt'> {
  /** Multiplies the points of the rule. For example, a gift of three fish gives three times the points. */
  quantity?: number
}

export const getEntries = (ledger: Ledger, student: Student) =>
  ledger.filter(({ studentId }) => studentId === student.id)

export const getPoints = (ledger: Ledger, student: Student) =>
  sumBy(getEntries(ledger, student), ({ points }) => points)

const findEntryIndex = (ledger: Ledger, student: Student, type: PointType, sourceId: number) =>
  ledger.findIndex((entry) => entry.studentId === student.id && entry.type === type && entry.sourceId === sourceId)

/** Adds points to the ledger, unless the student already has points of this type for this source. */
export function awardPoints(ledger: Ledger, student: Student, { quantity = 1, ...award }: Award) {
  const wasAwarded = findEntryIndex(ledger, student, award.type, award.sourceId) >= 0
  if (wasAwarded) return
  const id = (ledger.at(-1)?.id ?? 0) + 1
  ledger.push({ ...award, id, studentId: student.id, points: POINT_RULES[award.type].points * quantity })
}

export function revokePoints(ledger: Ledger, student: Student, type: PointType, sourceId: number) {
  const index = findEntryIndex(ledger, student, type, sourceId)
  if (index >= 0) ledger.splice(index, 1)
}

/**
 * Gives extra points to the classmate who earned the most on a day, or to several in case of a tie. This is only for the
 * seed data: while the mock server is running, nothing happens at the end of a day.
 */
export function awardDailyChampion(ledger: Ledger, classmates: Student[], day: Day) {
  const endsAt = day.startsAt + DAY
  const entriesOfDay = ledger.filter(({ earnedAt }) => earnedAt >= day.startsAt && earnedAt < endsAt)
  const maxPoints = Math.max(0, ...classmates.map((student) => getPoints(entriesOfDay, student)))
  if (maxPoints === 0) return
  const champions = classmates.filter((student) => getPoints(entriesOfDay, student) === maxPoints)
  for (const student of champions) {
    awardPoints(ledger, student, {
      type: 'dailyChampion',
      sourceId: day.id,
      sourceName: `第${day.number}学习日`,
      earnedAt: endsAt - 1,
    })
  }
}
