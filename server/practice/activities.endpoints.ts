import type { ActivityRow } from '../../src/apis/records/practice'
import type { Database } from '../core/database'
import { defineEndpoints, rejectRequest, type Complete } from '../core/endpoints'
import { DAY } from '../core/time'
import {
  findActivity,
  findStudentByUser,
  getActivityEnd,
  getPracticeRecords,
  type Activity,
} from '../database/practice/activities'
import { ROLE_NAMES } from '../database/practice/roles'
import { strategies } from '../database/practice/strategies'
import { getPoints } from '../database/programme/ledger'
import { getStudyRecords } from '../database/programme/studyRecords'
import { getDayNumber, getTodaysItems } from './timetable'

/** The activities of a practical class, and the home page that one of them has for its students. */
export default defineEndpoints({
  getOnlinePractice: ({ db, user, fields }) => {
    const strategy = strategies.find(({ id }) => id === Number(fields.strategyId)) ?? rejectRequest('实战班不存在')
    const newestFirst = getPracticeRecords(db)
      .activities.filter(({ strategyId }) => strategyId === strategy.id)
      .sort((a, b) => b.startsAt - a.startsAt)
    const hasEnded = (activity: Activity) => getActivityEnd(activity) <= db.now()
    const currentRows = newestFirst
      .filter((activity) => !hasEnded(activity))
      .map((activity) => toRow(db, activity, user?.userId))
    const pastRows = newestFirst.filter(hasEnded).map((activity) => toRow(db, activity, user?.userId))
    return {
      strategyName: strategy.name,
      // The user's own activities come first.
      currentList: currentRows.sort((a, b) => Number(b.isStudent) - Number(a.isStudent)),
      pastList: pastRows,
    }
  },

  getPracticeMainList: ({ db, requireUser, fields }) => {
    const activity = findActivity(db, fields.activiteId) ?? rejectRequest('活动不存在')
    const student = findStudentByUser(db, activity.id, requireUser().userId) ?? rejectRequest('您还不是本期学员')
    return {
      activityName: activity.name,
      strategyId: activity.strategyId,
      day: getDayNumber(activity, db.now()),
      totalDays: activity.days,
      studentInfo: {
        activiteId: activity.id,
        studentId: student.id,
        classId: student.classId,
        name: student.name,
        userImg: student.avatar,
        team: student.groupNo || undefined, // Students without a group have the number 0.
        integral: getPoints(getStudyRecords(db).ledger, student),
        roleName: ROLE_NAMES[student.roleId] ?? '学员',
      },
      todayList: getTodaysItems(activity, db.now()),
    }
  },
})

function toRow(db: Database, activity: Activity, userId: number | undefined): Complete<ActivityRow> {
  const lastDay = getActivityEnd(activity) - DAY
  return {
    activityId: activity.id,
    name: activity.name,
    picture: activity.picture,
    startTime: activity.startsAt,
    endTime: lastDay,
    isStudent: findStudentByUser(db, activity.id, userId) !== undefined,
  }
}
