/** Which calls the mock server rejects in the class programme. */

import { expect, test } from 'vitest'
import { ROLE } from '../../server/database/practice/roles'
import { createApiClient } from '../support/apiClient'
import {
  CLASSMATE_STUDENT_ID,
  CLASSMATE_USER,
  CONTENT,
  CURRENT_PERIOD_ID,
  MAIN_STUDENT,
  ORDINARY_ACTIVITY_ID,
  STUDENT_ID_OF_OTHER_PERIOD,
  USER_WITHOUT_CLASS,
} from './seedData'

/** The server calls a period an activity. */
const IN_CURRENT_PERIOD = { activityId: CURRENT_PERIOD_ID }

// The fields are chosen so that only the stated reason applies. The classmate asks for the scene
// of day 8, which is already open, so the foreign student id must be the cause and not the lock.
// The call that saves a profile contains no answers at all, and still the earlier submission is
// what the server reports.
test.each([
  {
    situation: 'nobody is logged in',
    user: 'guest',
    endpoint: 'getZarvicLearningOverview',
    fields: IN_CURRENT_PERIOD,
    error: 'ZV_AUTH_REQUIRED',
  },
  {
    situation: 'the user is not a student of the period',
    user: 'newcomer',
    endpoint: 'getZarvicLearningOverview',
    fields: IN_CURRENT_PERIOD,
    error: 'ZV_PERIOD_ACCESS_DENIED',
  },
  {
    situation: 'the activity is not part of the programme',
    user: 'main',
    endpoint: 'getZarvicLearningOverview',
    fields: { activityId: ORDINARY_ACTIVITY_ID },
    error: 'ZV_SCOPE_REQUIRED',
  },
  {
    situation: 'the student has not been put into a class yet',
    user: USER_WITHOUT_CLASS,
    endpoint: 'zarvicClass',
    fields: IN_CURRENT_PERIOD,
    error: 'ZV_CLASS_NOT_READY',
  },
  {
    situation: 'the content item has not opened yet',
    user: 'main',
    endpoint: 'getZarvicTraining',
    fields: { ...MAIN_STUDENT, contentId: CONTENT.reframeSceneOfDay11.contentId },
    error: 'ZV_CONTENT_LOCKED',
  },
  {
    situation: 'the call contains the id of another student',
    user: CLASSMATE_USER,
    endpoint: 'getZarvicTraining',
    fields: { ...MAIN_STUDENT, contentId: CONTENT.reframeSceneOfDay8.contentId },
    error: 'ZV_PERIOD_ACCESS_DENIED',
  },
  {
    situation: 'the requested student belongs to another period',
    user: 'main',
    endpoint: 'zarvicStudent',
    fields: { ...IN_CURRENT_PERIOD, studentId: STUDENT_ID_OF_OTHER_PERIOD },
    error: 'ZV_STUDENT_NOT_FOUND',
  },
  {
    situation: 'the student has submitted a profile before',
    user: 'main',
    endpoint: 'saveZarvicProfile',
    fields: IN_CURRENT_PERIOD,
    error: 'ZV_PROFILE_SUBMITTED',
  },
] as const)('the server rejects a call if $situation', async ({ user, endpoint, fields, error }) => {
  // The user is a name or, for users without one, a position in the list of users.
  const callApi = createApiClient(user)
  // Only `msg` is compared, so the error may have other fields. Without `await`, the test could
  // end before the call is rejected.
  await expect(callApi(endpoint, fields)).rejects.toMatchObject({ msg: error })
})

// The caller is the classmate, so `MAIN_STUDENT` is the other person whose profile is requested.
// In the last row the student id is the caller's own: students can't make themselves a monitor.
test.each([
  {
    action: 'open the profile of a classmate',
    endpoint: 'zarvicStudentProfile',
    fields: MAIN_STUDENT,
    error: 'ZV_PROFILE_DETAIL_FORBIDDEN',
  },
  {
    action: 'open the completion statistics',
    endpoint: 'zarvicCompletion',
    fields: IN_CURRENT_PERIOD,
    error: 'ZV_COMPLETION_FORBIDDEN',
  },
  {
    action: 'open the handbook',
    endpoint: 'zarvicHandbook',
    fields: IN_CURRENT_PERIOD,
    error: 'ZV_HANDBOOK_FORBIDDEN',
  },
  {
    action: 'change the role of a student',
    endpoint: 'getupdateStud',
    fields: { roleId: ROLE.MONITOR, studentId: CLASSMATE_STUDENT_ID },
    error: '暂无本班人员管理权限', // Older endpoints return messages for the user instead of codes.
  },
] as const)('only class officers can $action', async ({ endpoint, fields, error }) => {
  const callApi = createApiClient(CLASSMATE_USER) // This student isn't a class officer.
  // The caller does belong to the period, so these errors differ from `ZV_PERIOD_ACCESS_DENIED`
  // above: being a student there isn't enough for these calls.
  await expect(callApi(endpoint, fields)).rejects.toMatchObject({ msg: error })
})
