import { sumBy } from '../../core/lists'
import { DAY } from '../../core/time'
import type { Student } from '../practice/runs'

/** The points that students have earned. Totals and rankings are calculated from these entries. */

export const POINT_RULES = {
  course: { points: 2, title: '完成课程', description: '每学完一节课' },
  homework: { points: 5, title: '提交作业', description: '每节课的作业计一次，删除后扣回' },
  reframe: { points: 3, title: '转念训练', description: '每完成一次训练' },
  profile: { points: 5, title: '完善学员资料', description: '每期一次' },
  fish: { points: 1, title: '收到小鱼', description: '同学每送来一条小鱼' },
  featured: { points: 5, title: '作业入选精选', description: '由教练选出' },
  review: { points: 1, title: '点评同学作业', description: '每篇作业计一次' },
  reviewed: { points: 1, title: '作业获得点评', description: '每篇作业计一次' },
  dailyChampion: { points: 3, title: '每日之星', description: '当天积分全班第一' },
  exam: { points: 10, title: '通过结业考试', description: '每期只奖励一次' },
}
export type PointType = keyof typeof POINT_RULES

interface Entry {
  /** Newer entries have higher ids. */
  id: number
  studentId: number
  type: PointType
  /** The id of the content, homework or gift that the points are for. Each gives points only once. */
  source: number
  /** The name of the source. */
  description: string
  time: number
  points: number
}
export type Ledger = Entry[]

/** `times` multiplies the points, such as the number of fish in a gift. */
type Award = Pick<Entry, 'type' | 'source' | 'description' | 'time'> & { times?: number }

export const getEntries = (ledger: Ledger, student: Student) =>
  ledger.filter(({ studentId }) => studentId === student.id)

export const getPoints = (ledger: Ledger, student: Student) =>
  sumBy(getEntries(ledger, student), ({ points }) => points)

const findEntryIndex = (ledger: Ledger, student: Student, type: PointType, source: number) =>
  ledger.findIndex((entry) => entry.studentId === student.id && entry.type === type && entry.source === source)

export function awardPoints(ledger: Ledger, student: Student, { times = 1, ...award }: Award) {
  const wasAwarded = findEntryIndex(ledger, student, award.type, award.source) >= 0
  if (wasAwarded) return
  const id = (ledger.at(-1)?.id ?? 0) + 1
  ledger.push({ ...award, id, studentId: student.id, points: POINT_RULES[award.type].points * times })
}

/** Gives extra points to the student who has earned the most on a day, or to several if they have earned the same. */
export function awardDailyChampion(
  ledger: Ledger,
  classmates: Student[],
  day: { id: number; number: number; starts: number },
) {
  const endsAt = day.starts + DAY
  const entriesOfDay = ledger.filter(
    ({ type, time }) => type !== 'dailyChampion' && time >= day.starts && time < endsAt,
  )
  const maxPoints = Math.max(...classmates.map((student) => getPoints(entriesOfDay, student)))
  if (maxPoints <= 0) return
  const champions = classmates.filter((student) => getPoints(entriesOfDay, student) === maxPoints)
  for (const student of champions) {
    const description = `第${day.number}学习日`
    awardPoints(ledger, student, { type: 'dailyChampion', source: day.id, description, time: endsAt - 1 })
  }
}

export function revokePoints(ledger: Ledger, student: Student, type: PointType, source: number) {
  const index = findEntryIndex(ledger, student, type, source)
  if (index >= 0) ledger.splice(index, 1)
}
