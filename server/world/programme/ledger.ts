import { sumOf } from '../../core/rows'
import { DAY } from '../../core/time'
import type { Student } from '../practice/runs'

/** Study points. A student's total, the rankings and the licence are all read off these rows. */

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
  /** Later entries have higher ids. */
  id: number
  studentId: number
  type: PointType
  /** The id of what earned it: a content, a homework, a gift. Each earns once. */
  source: number
  /** That thing in words. */
  description: string
  time: number
  points: number
}
export type Ledger = Entry[]

type Earning = Pick<Entry, 'type' | 'source' | 'description' | 'time'> & { times?: number }

export const entriesOf = (ledger: Ledger, student: Student) =>
  ledger.filter(({ studentId }) => studentId === student.id)

export const pointsOf = (ledger: Ledger, student: Student) => sumOf(entriesOf(ledger, student), ({ points }) => points)

const placeOf = (ledger: Ledger, student: Student, type: PointType, source: number) =>
  ledger.findIndex((one) => one.studentId === student.id && one.type === type && one.source === source)

export function award(ledger: Ledger, student: Student, { times = 1, ...earning }: Earning) {
  if (placeOf(ledger, student, earning.type, earning.source) >= 0) return
  const id = (ledger.at(-1)?.id ?? 0) + 1
  ledger.push({ ...earning, id, studentId: student.id, points: POINT_RULES[earning.type].points * times })
}

/** Once a day is over, whoever earned the most in it is its star; equals share the title. */
export function crownDay(ledger: Ledger, classmates: Student[], day: { id: number; number: number; starts: number }) {
  const ends = day.starts + DAY
  const ofTheDay = ledger.filter(({ type, time }) => type !== 'dailyChampion' && time >= day.starts && time < ends)
  const best = Math.max(...classmates.map((student) => pointsOf(ofTheDay, student)))
  const earning = {
    type: 'dailyChampion',
    source: day.id,
    description: `第${day.number}学习日`,
    time: ends - 1,
  } as const
  for (const student of classmates)
    if (best > 0 && pointsOf(ofTheDay, student) === best) award(ledger, student, earning)
}

export function takeBack(ledger: Ledger, student: Student, type: PointType, source: number) {
  const at = placeOf(ledger, student, type, source)
  if (at >= 0) ledger.splice(at, 1)
}
