import { sumOf } from '../core/rows'
import { chinaTime } from '../core/time'
import { attend, attendAsSelf, attendClassmate } from './access'
import { books } from '../world/programme/books'
import { PASS_SCORE } from './exam'
import { entriesOf, POINT_RULES, pointsOf, type PointType } from '../world/programme/ledger'
import { fishOf, giveFish, type Homework } from '../world/programme/study'
import { writer, refusedWordsIn, refuseWords } from '../world/circle/conduct'
import { family, refuse, rowsAtOnce, type Call } from '../core/family'
import type { World } from '../core/world'
import { classOf, ROLE, runs, studentIn, studentsOf, type Student } from '../world/practice/runs'

/** Points, the rankings that are read off them, and the fish that classmates give. */

/** The best first; equal points share a place. */
function ranked<T extends { points: number }>(rows: T[]) {
  const sorted = [...rows].sort((a, b) => b.points - a.points)
  return sorted.map((row) => ({ ...row, rank: sorted.findIndex(({ points }) => points === row.points) + 1 }))
}

const standings = (world: World, runId: number) =>
  ranked(
    studentsOf(world, runId)
      .filter(({ roleId }) => roleId !== ROLE.COACH)
      .map((student) => ({ student, points: pointsOf(books(world).ledger, student) }))
      .filter(({ points }) => points > 0),
  )

function groupStandings(world: World, runId: number) {
  const groups = runs(world)
    .classes.filter((one) => one.runId === runId)
    .flatMap(({ id: classId, name: className, groups: count }) =>
      Array.from({ length: count }, (_, i) => {
        const teamNo = i + 1
        const team = studentsOf(world, runId).filter((one) => one.classId === classId && one.groupNo === teamNo)
        const points = sumOf(team, (one) => pointsOf(books(world).ledger, one))
        return {
          id: `${classId}:${teamNo}`,
          classId,
          className,
          teamNo,
          name: teamNo,
          memberCount: team.length,
          points,
        }
      }),
    )
  return ranked(groups.filter(({ points }) => points > 0))
}

const FISH_A_PERIOD = 60
const FISH_A_HOMEWORK = 3

const homeworkWith = (world: World, id: string) =>
  books(world).homework.find((one) => one.id === Number(id)) ?? refuse(1, '作业不存在')

const given = (homework: Homework[], giver: Student) =>
  homework.flatMap(({ fish }) => fish).reduce((sum, { from, count }) => sum + (from === giver ? count : 0), 0)

function fishing(call: Call) {
  const { student } = attendAsSelf(call)
  const homework = homeworkWith(call.world, call.fields.typeId)
  attendClassmate({ ...call, fields: { ...call.fields, studentId: String(homework.student.id) } })
  const fishBalance = Math.max(0, FISH_A_PERIOD - given(books(call.world).homework, student))
  const fishUsable = Math.max(0, FISH_A_HOMEWORK - given([homework], student))
  return { student, homework, quota: { fishBalance, fishUsable } }
}

/** What stands out in the ledger. */
const TAGS: Partial<Record<PointType, string>> = { dailyChampion: '全班第一', exam: '毕业必过' }

export default family({
  zarvicPoints: (call) => {
    const { world, fields } = call
    const { period, student } = attend(call)
    const entries = entriesOf(books(world).ledger, student).reverse()
    const older = entries.filter(({ id }) => id < Number(fields.beforeId ?? Infinity))
    const page = older.slice(0, rowsAtOnce(fields.pageSize ?? 20))
    const all = standings(world, period.run.id)
    return {
      activityId: period.run.id,
      periodName: period.run.name,
      myStudentId: student.id,
      points: pointsOf(books(world).ledger, student),
      threshold: period.threshold,
      examPassScore: PASS_SCORE,
      total: entries.length,
      rank: all.find((row) => row.student === student)?.rank,
      participantCount: all.length,
      hasMore: older.length > page.length,
      nextCursor: page.at(-1)?.id,
      records: page.map(({ id, type, description, time, points }) => ({
        id,
        type,
        description,
        points,
        title: POINT_RULES[type].title,
        tag: TAGS[type],
        time: chinaTime(time).slice(0, 16),
      })),
      rules: Object.entries(POINT_RULES).map(([type, rule]) => ({ type, ...rule, tag: TAGS[type as PointType] })),
    }
  },

  zarvicRanking: (call) => {
    const { world } = call
    const { period, student } = attend(call)
    const all = standings(world, period.run.id)
    const mine = all.find((row) => row.student === student)
    return {
      activityId: period.run.id,
      myStudentId: student.id,
      myRank: mine?.rank,
      myPoints: mine?.points ?? 0,
      participantCount: all.length,
      updatedAt: chinaTime(world.now()),
      groupsAvailable: true,
      individuals: all.map(({ student: { id, name, avatar }, ...place }) => ({
        id,
        name,
        avatarUrl: avatar,
        ...place,
      })),
      groups: groupStandings(world, period.run.id),
    }
  },

  getGradeByStudent: ({ world, me, fields }) => {
    const student = studentIn(world, Number(fields.activiteId), me().userId) ?? refuse(1, '您还不是本期学员')
    const run = runs(world).all.find(({ id }) => id === student.runId)!
    return { activityName: run.name, gradeName: classOf(world, student)?.name }
  },

  getMyHomeworkDetail: ({ world, me, fields }) => {
    const homework = homeworkWith(world, fields.homeworkId)
    if (!studentIn(world, homework.student.runId, me().userId)) refuse(1, '您还不是本期学员')
    return { collectFishCount: fishOf(homework) }
  },

  myFishConcern: (call) => fishing(call).quota,

  sendFish: (call) => {
    const { world, fields } = call
    const { student, homework, quota } = fishing(call)
    const count = Number(fields.fishCount)
    if (fields.reason) writer(call)
    if (refusedWordsIn(fields.reason ?? '').length) refuseWords()
    if (homework.student === student) refuse(1, '不可以给自己送鱼哦')
    if (!Number.isInteger(count) || count < 1) refuse(1, '赠送数量有误')
    if (count > quota.fishBalance) refuse(1, '鱼额不足')
    if (count > quota.fishUsable) refuse(1, '已达到赠送上限')
    giveFish(books(world), homework, student, count, world.now())
    return { flag: true }
  },
})
