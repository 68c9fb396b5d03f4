import { toPageSize, sumBy } from '../core/lists'
import { formatChinaTime } from '../core/time'
import { requireStudent, requireOwnStudent, requireClassmate } from './access'
import { studyRecords } from '../database/programme/books'
import { PASS_SCORE } from './exam'
import { getEntries, POINT_RULES, getPoints, type PointType } from '../database/programme/ledger'
import { countFish, giveFish, type Homework } from '../database/programme/study'
import { requireWriter, findForbiddenWords, rejectForbiddenWords } from '../database/circle/conduct'
import { defineEndpoints, throwError, type Call } from '../core/endpoints'
import type { Database } from '../core/database'
import {
  findClass,
  ROLE,
  practiceRecords,
  findStudentByUser,
  getStudents,
  type Student,
} from '../database/practice/runs'

/** Points, the rankings by points, and the fish that students give to their classmates. */

/** Sorts the rows by their points. Rows with equal points have the same rank. */
function addRanks<T extends { points: number }>(rows: T[]) {
  const sorted = [...rows].sort((a, b) => b.points - a.points)
  return sorted.map((row) => ({ ...row, rank: sorted.findIndex(({ points }) => points === row.points) + 1 }))
}

const getStudentRanking = (db: Database, runId: number) =>
  addRanks(
    getStudents(db, runId)
      .filter(({ roleId }) => roleId !== ROLE.COACH)
      .map((student) => ({ student, points: getPoints(studyRecords(db).ledger, student) }))
      .filter(({ points }) => points > 0),
  )

function getGroupRanking(db: Database, runId: number) {
  const groups = practiceRecords(db)
    .classes.filter((schoolClass) => schoolClass.activityId === runId)
    .flatMap(({ id: classId, name: className, groups: count }) =>
      Array.from({ length: count }, (_, i) => {
        const teamNo = i + 1
        const team = getStudents(db, runId).filter(
          (student) => student.classId === classId && student.groupNo === teamNo,
        )
        const points = sumBy(team, (student) => getPoints(studyRecords(db).ledger, student))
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
  return addRanks(groups.filter(({ points }) => points > 0))
}

const MAX_FISH_PER_PERIOD = 60
const MAX_FISH_PER_HOMEWORK = 3

const requireHomework = (db: Database, id: string) =>
  studyRecords(db).homework.find((homework) => homework.id === Number(id)) ?? throwError(1, '作业不存在')

function countFishFrom(giver: Student, homework: Homework[]): number {
  const gifts = homework.flatMap(({ fish }) => fish).filter(({ from }) => from === giver)
  return sumBy(gifts, ({ count }) => count)
}

/** The homework to which the user gives fish, and how many fish the user can give. */
function getFishGift(call: Call) {
  const { student } = requireOwnStudent(call)
  const homework = requireHomework(call.db, call.fields.typeId)
  requireClassmate({ ...call, fields: { ...call.fields, studentId: String(homework.student.id) } })
  const fishBalance = Math.max(0, MAX_FISH_PER_PERIOD - countFishFrom(student, studyRecords(call.db).homework))
  const fishUsable = Math.max(0, MAX_FISH_PER_HOMEWORK - countFishFrom(student, [homework]))
  return { student, homework, quota: { fishBalance, fishUsable } }
}

/** The badges of some entries. */
const TAGS: Partial<Record<PointType, string>> = { dailyChampion: '全班第一', exam: '毕业必过' }

export default defineEndpoints({
  zarvicPoints: (call) => {
    const { db, fields } = call
    const { period, student } = requireStudent(call)
    const entries = getEntries(studyRecords(db).ledger, student).reverse()
    const olderEntries = entries.filter(({ id }) => id < Number(fields.beforeId ?? Infinity))
    const page = olderEntries.slice(0, toPageSize(fields.pageSize ?? 20))
    const ranking = getStudentRanking(db, period.run.id)
    return {
      activityId: period.run.id,
      periodName: period.run.name,
      myStudentId: student.id,
      points: getPoints(studyRecords(db).ledger, student),
      threshold: period.threshold,
      examPassScore: PASS_SCORE,
      total: entries.length,
      rank: ranking.find((row) => row.student === student)?.rank,
      participantCount: ranking.length,
      hasMore: olderEntries.length > page.length,
      nextCursor: page.at(-1)?.id,
      records: page.map(({ id, type, description, time, points }) => ({
        id,
        type,
        description,
        points,
        title: POINT_RULES[type].title,
        tag: TAGS[type],
        time: formatChinaTime(time).slice(0, 16),
      })),
      rules: Object.entries(POINT_RULES).map(([type, rule]) => ({ type, ...rule, tag: TAGS[type as PointType] })),
    }
  },

  zarvicRanking: (call) => {
    const { db } = call
    const { period, student } = requireStudent(call)
    const ranking = getStudentRanking(db, period.run.id)
    const ownRow = ranking.find((row) => row.student === student)
    return {
      activityId: period.run.id,
      myStudentId: student.id,
      myRank: ownRow?.rank,
      myPoints: ownRow?.points ?? 0,
      participantCount: ranking.length,
      updatedAt: formatChinaTime(db.now()),
      groupsAvailable: true,
      individuals: ranking.map(({ student: { id, name, avatar }, rank, points }) => ({
        id,
        name,
        avatarUrl: avatar,
        rank,
        points,
      })),
      groups: getGroupRanking(db, period.run.id),
    }
  },

  getGradeByStudent: ({ db, requireUser, fields }) => {
    const student =
      findStudentByUser(db, Number(fields.activiteId), requireUser().userId) ?? throwError(1, '您还不是本期学员')
    const run = practiceRecords(db).activities.find(({ id }) => id === student.activityId)!
    return { activityName: run.name, gradeName: findClass(db, student)?.name }
  },

  getMyHomeworkDetail: ({ db, requireUser, fields }) => {
    const homework = requireHomework(db, fields.homeworkId)
    if (!findStudentByUser(db, homework.student.activityId, requireUser().userId)) throwError(1, '您还不是本期学员')
    return { collectFishCount: countFish(homework) }
  },

  myFishConcern: (call) => getFishGift(call).quota,

  sendFish: (call) => {
    const { db, fields } = call
    const { student, homework, quota } = getFishGift(call)
    const count = Number(fields.fishCount)
    if (fields.reason) requireWriter(call)
    if (findForbiddenWords(fields.reason ?? '').length) rejectForbiddenWords()
    if (homework.student === student) throwError(1, '不可以给自己送鱼哦')
    if (!Number.isInteger(count) || count < 1) throwError(1, '赠送数量有误')
    if (count > quota.fishBalance) throwError(1, '鱼额不足')
    if (count > quota.fishUsable) throwError(1, '已达到赠送上限')
    giveFish(studyRecords(db), homework, student, count, db.now())
    return { flag: true }
  },
})
