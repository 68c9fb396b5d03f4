/** The paths with which browser tests open the pages of the class programme. */

import { buildLink } from '../../src/navigation/route.ts'
import {
  CONTENT,
  CURRENT_PERIOD_ID,
  EXAM_PERIOD_ID,
  MAIN_STUDENT,
  MAIN_STUDENT_IN_EXAM_PERIOD,
  type ContentIds,
} from './seedData.ts'

/**
 * Returns the path of a page. For `getProgrammePath('class/Index', { activityId: 401 })`, this is
 * `/pages/zarvic/class/Index?activityId=401`.
 */
export const getProgrammePath = (pageName: string, params: Record<string, string | number>) =>
  buildLink(`pages/zarvic/${pageName}`, params)

export const getLessonPath = (lesson: ContentIds) => getProgrammePath('course/Detail', { ...MAIN_STUDENT, ...lesson })

/**
 * Returns the path of the page on which the student writes the homework. `getRecordPath` leads to submitted homework.
 */
export const getHomeworkPath = (lesson: ContentIds) => getProgrammePath('homework/Edit', { ...MAIN_STUDENT, ...lesson })
export const getRecordPath = (record: { recordId: number; recordType: string }) =>
  getProgrammePath('record/Index', { ...MAIN_STUDENT, ...record })

export const HOME_PATH = getProgrammePath('home/Index', { activityId: CURRENT_PERIOD_ID })
export const COURSE_MAP_PATH = getProgrammePath('home/Index', { activityId: CURRENT_PERIOD_ID, tab: 'course' })
export const EXAM_PATH = getProgrammePath('exam/Exam', MAIN_STUDENT_IN_EXAM_PERIOD)

/** The enrollment profile of a period for which the user `main` hasn't submitted one yet. */
export const EMPTY_PROFILE_PATH = getProgrammePath('profile/Index', { activityId: EXAM_PERIOD_ID })
export const REFRAME_SCENE_PATH = getProgrammePath('training/Detail', {
  ...MAIN_STUDENT,
  contentId: CONTENT.reframeSceneOfDay8.contentId,
})
export const REFRAME_FORM_PARAMS = {
  activityId: CURRENT_PERIOD_ID,
  ...CONTENT.reframeFormOfDay7,
  title: '七步转念练习',
}
export const REFRAME_FORM_PATH = getProgrammePath('training/Legacy', REFRAME_FORM_PARAMS)
export const QUESTIONNAIRE_PATH = getProgrammePath('questionnaire/Detail', {
  ...MAIN_STUDENT,
  scheduleId: CONTENT.questionnaireOfDay8.scheduleId,
  questionnaireId: CONTENT.questionnaireOfDay8.resourceId,
  zarvicContentId: CONTENT.questionnaireOfDay8.contentId,
})
