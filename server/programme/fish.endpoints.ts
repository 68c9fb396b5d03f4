/** The endpoints with which students give "fish" to classmates for good homework. Each fish is worth a point. */

import type { Database } from '../core/database'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { findForbiddenWords, rejectForbiddenWords, requireWriter } from '../database/circle/conduct'
import type { Student } from '../database/practice/activities'
import { countFish, giveFish } from '../database/programme/homework'
import type { Homework } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { requireClassmate, requireEnrollmentWithOwnId, requireStudentOfActivity } from './access'

const MAX_FISH_PER_PERIOD = 60
const MAX_FISH_PER_HOMEWORK = 3

export default defineEndpoints({
  /** Returns how many fish a piece of homework has received. */
  getMyHomeworkDetail: (call) => {
    const homework = requireHomework(call.db, call.fields.homeworkId)
    requireStudentOfActivity(call, homework.student.activityId)
    return { collectFishCount: countFish(homework) }
  },

  /** Returns how many more fish the user can give. */
  myFishConcern: (call) => {
    const { giver, homework } = requireGiverAndHomework(call)
    const { leftInPeriod, leftForHomework } = getFishQuota(call.db, giver, homework)
    return { fishBalance: leftInPeriod, fishUsable: leftForHomework }
  },

  /** Gives fish to the author of the homework. */
  sendFish: (call) => {
    const { db, fields } = call
    const { giver, homework } = requireGiverAndHomework(call)

    // The message isn't stored, since the app has no page that shows it.
    const message = fields.reason ?? ''
    if (message) requireWriter(call)
    if (findForbiddenWords(message).length) return rejectForbiddenWords()

    if (homework.student === giver) return throwRejection('不可以给自己送鱼哦')
    const count = Number(fields.fishCount)
    if (!Number.isInteger(count) || count < 1) return throwRejection('赠送数量有误')
    const { leftInPeriod, leftForHomework } = getFishQuota(db, giver, homework)
    if (count > leftInPeriod) return throwRejection('鱼额不足')
    if (count > leftForHomework) return throwRejection('已达到赠送上限')
    giveFish(getStudyRecords(db), homework, { giver, count, givenAt: db.now() })
    return { flag: true }
  },
})

const requireHomework = (db: Database, id: string): Homework =>
  getStudyRecords(db).submittedHomework.find((homework) => homework.id === Number(id)) ?? throwRejection('作业不存在')

/** Returns the user as `giver`, and the homework, whose author has to be in the same class. */
function requireGiverAndHomework(call: Call): { giver: Student; homework: Homework } {
  const { student: giver } = requireEnrollmentWithOwnId(call)
  // The app sends the id of the homework as `typeId`.
  const homework = requireHomework(call.db, call.fields.typeId)
  requireClassmate(call, homework.student.id)
  return { giver, homework }
}

/** Returns how many more fish the student can give in this period, and how many of them to this homework. */
function getFishQuota(db: Database, giver: Student, homework: Homework) {
  // A user is another student in each period, so all gifts of a student belong to the same period.
  const givenInPeriod = countFishFrom(giver, getStudyRecords(db).submittedHomework)
  const givenToHomework = countFishFrom(giver, [homework])
  return {
    leftInPeriod: Math.max(0, MAX_FISH_PER_PERIOD - givenInPeriod),
    leftForHomework: Math.max(0, MAX_FISH_PER_HOMEWORK - givenToHomework),
  }
}

function countFishFrom(giver: Student, homeworkList: Homework[]): number {
  const gifts = homeworkList.flatMap(({ fishGifts }) => fishGifts).filter((gift) => gift.giver === giver)
  return sumBy(gifts, ({ count }) => count)
}
