import { seeded } from '../core/members'
import { slice } from '../core/world'
import { DAY, runOf, studentIn } from './runs'

/** What a student has written for their class's sharing assignment: one for each run. */
export interface ClassShare {
  studentId: number
  title: string
  time: number
}

const SEEDS: Array<[runId: number, day: number, title: string]> = [
  [301, 2, '把手机请出卧室的第三个晚上'],
  [402, 12, '我学会了先说“我看见你很着急”'],
  [403, 14, '十五天，我们家的饭桌安静下来了'],
]

export const classShares = slice((world): ClassShare[] =>
  SEEDS.map(([runId, day, title]) => ({
    studentId: studentIn(world, runId, seeded(world, 0).userId)!.id,
    title,
    time: runOf(world, runId)!.starts + (day + 0.86) * DAY,
  })),
)
