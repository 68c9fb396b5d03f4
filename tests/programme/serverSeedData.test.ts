/** The mock server's seed data for the class programme has to cover the states that the pages can show. */

import { describe, expect, test } from 'vitest'
import { findStudent } from '../../server/database/practice/activities'
import { POINT_RULES } from '../../server/database/programme/ledger'
import { getStudyRecords } from '../../server/database/programme/studyRecords'
import { createApiClient } from '../support/apiClient'
import {
  CONTENT,
  CURRENT_PERIOD_ID,
  EXAM_PERIOD_ID,
  FINISHED_PERIOD_ID,
  MAIN_STUDENT_IN_EXAM_PERIOD,
  MAIN_STUDENT_IN_FINISHED_PERIOD,
  USER_WITH_PENDING_LICENSE,
  USER_WITH_REVOKED_LICENSE,
} from './seedData'
import { createStudyServer } from './studyServer'

// The exact size of the class doesn't matter, only that it exceeds 40, so students can be added to
// the seed data without breaking this test.
test('there is a large class, in which the user `main` can appoint class officers', async () => {
  const { callApi } = createStudyServer()
  const schoolClass = await callApi('zarvicClass', { activityId: CURRENT_PERIOD_ID })
  expect(schoolClass.members!.length).toBeGreaterThan(40) // Enough for several pages of a list.
  expect(schoolClass.canManagePersonnel).toBe(true)
})

// Each row names a lesson that has to keep its status in the seed data. Other tests start from
// some of them: the article of day 8, for example, must have no homework yet.
test.each([
  { contentId: CONTENT.meetingOfDay1.contentId, homeworkStatus: 'COMMENTED' },
  { contentId: CONTENT.audioLessonOfDay2.contentId, homeworkStatus: 'SUBMITTED' },
  { contentId: CONTENT.articleOfDay7.contentId, homeworkStatus: 'DRAFT' },
  { contentId: CONTENT.articleOfDay8.contentId, homeworkStatus: 'NOT_SUBMITTED' },
])('there is homework with the status $homeworkStatus', async ({ contentId, homeworkStatus }) => {
  const { loadContent } = createStudyServer()
  expect((await loadContent(contentId)).homeworkStatus).toBe(homeworkStatus)
})

test('every past day has a daily champion, and today has none yet', () => {
  const { db } = createStudyServer()
  // The ledger covers several periods, and its entries name only the student. The period therefore
  // has to be looked up through the student.
  const championEntries = getStudyRecords(db).ledger.filter(
    ({ type, studentId }) => type === 'dailyChampion' && findStudent(db, studentId)!.activityId === CURRENT_PERIOD_ID,
  )
  // Several entries for the same day count once. A set keeps the order of insertion, so the
  // comparison below also requires the ledger to list the days in order.
  const days = new Set(championEntries.map(({ sourceName }) => sourceName))
  const PAST_DAYS = [1, 2, 3, 4, 5, 6, 7] // Today is day 8.
  // The list has to be exact: an entry for day 8 would make it too long, and a day without a
  // champion too short.
  expect([...days]).toEqual(PAST_DAYS.map((day) => `第${day}学习日`))
})

describe('licenses', () => {
  test('in the period with the exam, the user `main` only lacks the points for the exam', () => {
    const { db, countPoints } = createStudyServer()
    const requiredPoints = getStudyRecords(db).requiredPoints.get(EXAM_PERIOD_ID)!
    // A gap of 0 would mean that the exam isn't needed, and a gap above the exam's points that
    // passing it isn't enough. Both would spoil the tests that earn the license by passing.
    const missingPoints = requiredPoints - countPoints(MAIN_STUDENT_IN_EXAM_PERIOD.studentId)
    expect(missingPoints).toBeGreaterThan(0)
    expect(missingPoints).toBeLessThanOrEqual(POINT_RULES.exam.points)
  })

  test('in the finished period, the user `main` has enough points for the license', () => {
    const { db, countPoints } = createStudyServer()
    const requiredPoints = getStudyRecords(db).requiredPoints.get(FINISHED_PERIOD_ID)!
    // Reaching the required number exactly is enough, so this check includes equality.
    expect(countPoints(MAIN_STUDENT_IN_FINISHED_PERIOD.studentId)).toBeGreaterThanOrEqual(requiredPoints)
  })

  // The same user can have different statuses in different periods: `main` has a license in the
  // finished one and isn't eligible yet in the current one.
  test.each([
    { student: 'who has passed the exam', user: 'main', activityId: FINISHED_PERIOD_ID, status: 'ISSUED' },
    { student: 'who is still learning', user: 'main', activityId: CURRENT_PERIOD_ID, status: 'NOT_ELIGIBLE' },
    {
      student: 'whose license the staff have to check',
      user: USER_WITH_PENDING_LICENSE,
      activityId: FINISHED_PERIOD_ID,
      status: 'PENDING',
    },
    {
      student: 'whose license the staff have revoked',
      user: USER_WITH_REVOKED_LICENSE,
      activityId: FINISHED_PERIOD_ID,
      status: 'REVOKED_BY_ADMIN',
    },
  ] as const)('the license has the status $status for a student $student', async ({ user, activityId, status }) => {
    // The request names only the period. Whose license it is follows from the user that the client
    // is created for.
    const license = await createApiClient(user)('zarvicLicense', { activityId })
    expect(license.status).toBe(status)
  })
})
