import type { ActivityRow } from '../../src/apis/records/practice'
import { defineEndpoints, rejectRequest, type Complete } from '../core/endpoints'
import type { Database } from '../core/database'
import { DAY } from '../core/time'
import {
  getActivityEnd,
  ROLES,
  findActivity,
  practiceRecords,
  strategies,
  findStudentByUser,
  type Activity,
} from '../database/practice/runs'
import { studyRecords } from '../database/programme/studyRecords'
import { getPoints } from '../database/programme/ledger'
import { getDayNumber, getTodaysItems } from './timetable'

export default defineEndpoints({
  getOnlinePractice: ({ db, user, fields }) => {
    const strategy = strategies.find(({ id }) => id === Number(fields.strategyId)) ?? rejectRequest('实战班不存在')
    const isOver = (activity: Activity) => getActivityEnd(activity) <= db.now()
    const newestFirst = practiceRecords(db)
      .activities.filter(({ strategyId }) => strategyId === strategy.id)
      .sort((a, b) => b.startsAt - a.startsAt)
    const currentRows = newestFirst
      .filter((activity) => !isOver(activity))
      .map((activity) => toRow(db, activity, user?.userId))
    return {
      strategyName: strategy.name,
      // Those in which the user takes part come first.
      currentList: currentRows.sort((a, b) => Number(b.isStudent) - Number(a.isStudent)),
      pastList: newestFirst.filter(isOver).map((activity) => toRow(db, activity, user?.userId)),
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
        team: student.groupNo || undefined,
        integral: getPoints(studyRecords(db).ledger, student),
        roleName: ROLES[student.roleId] ?? '学员',
      },
      todayList: getTodaysItems(activity, db.now()),
    }
  },
})

const toRow = (db: Database, activity: Activity, userId: number | undefined): Complete<ActivityRow> => ({
  activityId: activity.id,
  name: activity.name,
  picture: activity.picture,
  startTime: activity.startsAt,
  endTime: getActivityEnd(activity) - DAY,
  isStudent: Boolean(findStudentByUser(db, activity.id, userId)),
})
