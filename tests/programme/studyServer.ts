import { Database } from '../../server/core/database'
import { findStudent } from '../../server/database/practice/activities'
import { getPoints } from '../../server/database/programme/ledger'
import { getStudyRecords } from '../../server/database/programme/studyRecords'
import { createApiClient } from '../support/apiClient'
import { CURRENT_PERIOD_ID, MAIN_STUDENT } from './seedData'

/**
 * Creates a mock server with new seed data, for unit tests of the class programme. `callApi` calls its endpoints as the
 * user `main`.
 */
export function createStudyServer() {
  const db = new Database()
  const callApi = createApiClient('main', db)

  const countPoints = (studentId = MAIN_STUDENT.studentId) =>
    getPoints(getStudyRecords(db).ledger, findStudent(db, studentId)!)

  /** Returns a content item of the current period as the learning overview of the user `main` describes it. */
  async function loadContent(contentId: number) {
    const { learningDays = [] } = await callApi('getZarvicLearningOverview', { activityId: CURRENT_PERIOD_ID })
    return learningDays.flatMap((day) => day.contents ?? []).find(({ id }) => id === contentId)!
  }

  return { db, callApi, countPoints, loadContent }
}
