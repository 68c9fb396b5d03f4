import type { ZarvicResourceType } from '@/apis/records/programme'

/** Ids in the mock server's seed data of the class programme, and the paths of pages that need them. */

/** The programme is taught in periods, which the server calls activities. This one is on its eighth day. */
export const CURRENT_PERIOD_ID = 401
/** The final exam of this period takes place today. */
export const PERIOD_WITH_EXAM_ID = 402
export const FINISHED_PERIOD_ID = 403
export const UPCOMING_PERIOD_ID = 404
/** A practical class that isn't part of the programme. */
export const ORDINARY_ACTIVITY_ID = 301

/** The user `main` as a student of the current period. */
export const MAIN_STUDENT = { activityId: CURRENT_PERIOD_ID, studentId: 401001 }
/** The user `main` as a student of the period in which the final exam takes place. */
export const EXAM_STUDENT = { activityId: PERIOD_WITH_EXAM_ID, studentId: 402001 }
export const FINISHED_STUDENT_ID = 403001
/** The user `teamLeader` is a classmate of the user `main`, and has no office in the class. */
export const CLASSMATE = 'teamLeader'
export const CLASSMATE_STUDENT_ID = 401002

interface ContentIds {
  contentId: number
  resourceType: ZarvicResourceType
  resourceId: number
  /** The id of the learning day. */
  scheduleId: number
}

/** Content items of the current period. Those of day 8 are today's. */
export const CONTENT = {
  meetingOfDay1: { contentId: 40102, resourceType: 'MEETING', resourceId: 9101, scheduleId: 40151 },
  /** The user `main` has a draft of the homework. */
  articleOfDay7: { contentId: 40111, resourceType: 'IMG_TEXT', resourceId: 2064, scheduleId: 40157 },
  /** The older reframe form, in which students write about a situation of their own in seven steps. */
  reframeFormOfDay7: { contentId: 40113, resourceType: 'REFRAME_TRAINING', resourceId: 9252, scheduleId: 40157 },
  /** Nobody but some classmates has submitted the homework yet. */
  articleOfDay8: { contentId: 40114, resourceType: 'IMG_TEXT', resourceId: 4010, scheduleId: 40158 },
  /** An article with a recording, and without homework. */
  audioLessonOfDay8: { contentId: 40115, resourceType: 'COURSE', resourceId: 2023, scheduleId: 40158 },
  videoOfDay8: { contentId: 40116, resourceType: 'VIDEO', resourceId: 6006, scheduleId: 40158 },
  reframeSceneOfDay8: { contentId: 40118, resourceType: 'REFRAME_SCENE', resourceId: 9202, scheduleId: 40158 },
  questionnaireOfDay8: { contentId: 40119, resourceType: 'QUESTIONNAIRE', resourceId: 9302, scheduleId: 40158 },
} satisfies Record<string, ContentIds>

/** Records of the user `main` in the current period. */
export const HOMEWORK_RECORD = { recordId: 600061, recordType: 'COURSE' }
/** Classmates have commented on this homework, and a coach, too. */
export const DISCUSSED_HOMEWORK_RECORD = { recordId: 600267, recordType: 'COURSE' }
export const REFRAME_RECORD = { recordId: 600125, recordType: 'REFRAME_ANSWER' }

/** `page` is the path below `pages/zarvic`. */
export const getPath = (page: string, params: Record<string, string | number>) => {
  const query = Object.entries(params).map(([key, value]) => `${key}=${value}`)
  return `/pages/zarvic/${page}?${query.join('&')}`
}

export const HOME_PATH = getPath('home/Index', { activityId: CURRENT_PERIOD_ID })
export const COURSE_MAP_PATH = getPath('home/Index', { activityId: CURRENT_PERIOD_ID, tab: 'course' })
export const EXAM_PATH = getPath('exam/Exam', EXAM_STUDENT)
export const EMPTY_PROFILE_PATH = getPath('profile/Index', { activityId: PERIOD_WITH_EXAM_ID })
export const REFRAME_SCENE_PATH = getPath('training/Detail', {
  ...MAIN_STUDENT,
  contentId: CONTENT.reframeSceneOfDay8.contentId,
})

export const getLessonPath = (lesson: ContentIds) => getPath('course/Detail', { ...MAIN_STUDENT, ...lesson })
export const getHomeworkPath = (lesson: ContentIds) => getPath('homework/Edit', { ...MAIN_STUDENT, ...lesson })
export const getRecordPath = (record: { recordId: number; recordType: string }) =>
  getPath('record/Index', { ...MAIN_STUDENT, ...record })

const { contentId, resourceId, scheduleId } = CONTENT.reframeFormOfDay7
export const REFRAME_FORM_PARAMS = { activityId: CURRENT_PERIOD_ID, contentId, resourceId, scheduleId }
export const REFRAME_FORM_PATH = getPath('training/Legacy', REFRAME_FORM_PARAMS)

export const QUESTIONNAIRE_PATH = getPath('questionnaire/Detail', {
  ...MAIN_STUDENT,
  scheduleId: CONTENT.questionnaireOfDay8.scheduleId,
  questionnaireId: CONTENT.questionnaireOfDay8.resourceId,
  zarvicContentId: CONTENT.questionnaireOfDay8.contentId,
})

/**
 * Local storage of an app in which the user `main` has opened the periods before, so that no onboarding page is shown.
 */
export const ONBOARDING_FINISHED = {
  'zarvic:onboarding:v1:401:401001': '1',
  'zarvic:onboarding:v1:402:402001': '1',
  'zarvic:onboarding:v1:403:403001': '1',
}
