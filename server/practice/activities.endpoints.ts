/**
 * The endpoints for the list of a practical class's activities, and for the home page of a single activity. The API
 * calls a class a strategy, and each run of the class an activity.
 */

import type { ActivityRow } from '../../src/apis/records/practice'
import type { Database } from '../core/database'
import { defineEndpoints, throwRejection, type Complete } from '../core/endpoints'
import { DAY } from '../core/time'
import {
  findStudentByUser,
  getActivityEnd,
  getPracticeRecords,
  hasActivityEnded,
  requireActivity,
  type Activity,
} from '../database/practice/activities'
import { ROLE_NAMES } from '../database/practice/roles'
import { requireStrategy } from '../database/practice/strategies'
import { getPoints } from '../database/programme/ledger'
import { getStudyRecords } from '../database/programme/studyRecords'
import { getDayNumber, getTodaysItems } from './timetable'

export default defineEndpoints({
  /** The list of activities. */
  getOnlinePractice: ({ db, user, fields }) => {
    const strategy = requireStrategy(fields.strategyId)
    const activities = getPracticeRecords(db).activities.filter(({ strategyId }) => strategyId === strategy.id)
    activities.sort((a, b) => b.startsAt - a.startsAt) // The newest first.
    const pastActivities = activities.filter((activity) => hasActivityEnded(db, activity))
    const currentActivities = activities.filter((activity) => !hasActivityEnded(db, activity))
    const currentRows = currentActivities.map((activity) => toActivityRow(db, activity, user?.userId))
    const ownRows = currentRows.filter(({ isStudent }) => isStudent)
    const otherRows = currentRows.filter(({ isStudent }) => !isStudent)
    return {
      strategyName: strategy.name,
      currentList: [...ownRows, ...otherRows],
      pastList: pastActivities.map((activity) => toActivityRow(db, activity, user?.userId)),
    }
  },

  /** The home page of an activity, for its students. The API misspells `activiteId`. */
  getPracticeMainList: ({ db, requireUser, fields }) => {
    const activity = requireActivity(db, fields.activiteId)
    const student = findStudentByUser(db, activity.id, requireUser().userId) ?? throwRejection('您还不是本期学员')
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

function toActivityRow(db: Database, activity: Activity, userId: number | undefined): Complete<ActivityRow> {
  // The app shows the date of `endTime`. `getActivityEnd` returns the midnight after the last day, so the app would
  // show the date of the day after.
  const startOfLastDay = getActivityEnd(activity) - DAY
  return {
    activityId: activity.id,
    name: activity.name,
    picture: activity.picture,
    startTime: activity.startsAt,
    endTime: startOfLastDay,
    isStudent: findStudentByUser(db, activity.id, userId) !== undefined,
  }
}
