import { expect, test } from 'vitest'
import { createApiClient } from '../support/apiClient'
import {
  CLASSMATE,
  CLASSMATE_STUDENT_ID,
  CONTENT,
  CURRENT_PERIOD_ID,
  EXAM_STUDENT,
  MAIN_STUDENT,
  ORDINARY_ACTIVITY_ID,
} from './seedData'

/** Which calls the mock server rejects in the class programme. */

const activityId = CURRENT_PERIOD_ID
const USER_WITHOUT_CLASS = 12
const LOCKED_CONTENT_ID = 40123
const ROLE_MONITOR = 1

test.each([
  {
    situation: 'nobody is logged in',
    user: 'guest',
    endpoint: 'getZarvicLearningOverview',
    fields: { activityId },
    error: 'ZV_AUTH_REQUIRED',
  },
  {
    situation: 'the user is no student of the period',
    user: 'newcomer',
    endpoint: 'getZarvicLearningOverview',
    fields: { activityId },
    error: 'ZV_PERIOD_ACCESS_DENIED',
  },
  {
    situation: 'the class is not part of the programme',
    user: 'main',
    endpoint: 'getZarvicLearningOverview',
    fields: { activityId: ORDINARY_ACTIVITY_ID },
    error: 'ZV_SCOPE_REQUIRED',
  },
  {
    situation: 'the student has not been put into a class yet',
    user: USER_WITHOUT_CLASS,
    endpoint: 'zarvicClass',
    fields: { activityId },
    error: 'ZV_CLASS_NOT_READY',
  },
  {
    situation: 'the content item has not opened yet',
    user: 'main',
    endpoint: 'getZarvicTraining',
    fields: { ...MAIN_STUDENT, contentId: LOCKED_CONTENT_ID },
    error: 'ZV_CONTENT_LOCKED',
  },
  {
    situation: 'the call contains the id of another student',
    user: CLASSMATE,
    endpoint: 'getZarvicTraining',
    fields: { ...MAIN_STUDENT, contentId: CONTENT.reframeSceneOfDay8.contentId },
    error: 'ZV_PERIOD_ACCESS_DENIED',
  },
  {
    situation: 'a student without an office opens the profile of a classmate',
    user: CLASSMATE,
    endpoint: 'zarvicStudentProfile',
    fields: MAIN_STUDENT,
    error: 'ZV_PROFILE_DETAIL_FORBIDDEN',
  },
  {
    situation: 'the requested student belongs to another period',
    user: 'main',
    endpoint: 'zarvicStudent',
    fields: { activityId, studentId: EXAM_STUDENT.studentId + 1 },
    error: 'ZV_STUDENT_NOT_FOUND',
  },
  {
    situation: 'the student has submitted a profile before',
    user: 'main',
    endpoint: 'saveZarvicProfile',
    fields: { activityId },
    error: 'ZV_PROFILE_SUBMITTED',
  },
  {
    situation: 'a student without an office opens the completion statistics',
    user: CLASSMATE,
    endpoint: 'zarvicCompletion',
    fields: { activityId },
    error: 'ZV_COMPLETION_FORBIDDEN',
  },
  {
    situation: 'a student without an office opens the handbook',
    user: CLASSMATE,
    endpoint: 'zarvicHandbook',
    fields: { activityId },
    error: 'ZV_HANDBOOK_FORBIDDEN',
  },
  {
    situation: 'a student without a role appoints a cadre',
    user: CLASSMATE,
    endpoint: 'getupdateStud',
    fields: { roleId: ROLE_MONITOR, studentId: CLASSMATE_STUDENT_ID },
    error: '暂无本班人员管理权限',
  },
] as const)('the server rejects a call if $situation', async ({ user, endpoint, fields, error }) => {
  const callApi = createApiClient(user)
  await expect(callApi(endpoint, fields)).rejects.toMatchObject({ msg: error })
})
