import type { Database } from '../core/database'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { findForbiddenWords, throwForbiddenWordsError, requireWriter } from '../database/circle/conduct'
import { findStudentByUser, type Student } from '../database/practice/activities'
import { countFish, giveFish } from '../database/programme/homework'
import type { Homework } from '../database/programme/study'
import { getStudyRecords } from '../database/programme/studyRecords'
import { requireClassmate, requireOwnStudent } from './access'

/** Students give "fish" to classmates for good homework. Each fish is worth a point. */

const MAX_FISH_PER_PERIOD = 60
const MAX_FISH_PER_HOMEWORK = 3

export default defineEndpoints({
  /** How many fish a homework has received. */
  getMyHomeworkDetail: ({ db, requireUser, fields }) => {
    const homework = requireHomework(db, fields.homeworkId)
    const viewer = findStudentByUser(db, homework.student.activityId, requireUser().userId)
    if (!viewer) rejectRequest('您还不是本期学员')
    return { collectFishCount: countFish(homework) }
  },

  /** How many more fish the user can give, in the whole period and for this homework. */
  myFishConcern: (call) => getGift(call).quota,

  sendFish: (call) => {
    const { db, fields } = call
    const { giver, homework, quota } = getGift(call)
    const count = Number(fields.fishCount)
    const message = fields.reason ?? ''
    if (message) requireWriter(call)
    if (findForbiddenWords(message).length) throwForbiddenWordsError()
    if (homework.student === giver) rejectRequest('不可以给自己送鱼哦')
    if (!Number.isInteger(count) || count < 1) rejectRequest('赠送数量有误')
    if (count > quota.fishBalance) rejectRequest('鱼额不足')
    if (count > quota.fishUsable) rejectRequest('已达到赠送上限')
    giveFish(getStudyRecords(db), homework, giver, count, db.now())
    return { flag: true }
  },
})

const requireHomework = (db: Database, id: string) =>
  getStudyRecords(db).homework.find((homework) => homework.id === Number(id)) ?? rejectRequest('作业不存在')

/** Returns who gives fish to which homework, and how many more the giver can give. */
function getGift(call: Call) {
  const { student: giver } = requireOwnStudent(call)
  const homework = requireHomework(call.db, call.fields.typeId)
  requireClassmate(call, homework.student.id)
  const givenInPeriod = countFishFrom(giver, getStudyRecords(call.db).homework)
  const givenToHomework = countFishFrom(giver, [homework])
  const quota = {
    fishBalance: Math.max(0, MAX_FISH_PER_PERIOD - givenInPeriod),
    fishUsable: Math.max(0, MAX_FISH_PER_HOMEWORK - givenToHomework),
  }
  return { giver, homework, quota }
}

function countFishFrom(giver: Student, homework: Homework[]): number {
  const gifts = homework.flatMap(({ fishGifts }) => fishGifts).filter((gift) => gift.giver === giver)
  return sumBy(gifts, ({ count }) => count)
}
