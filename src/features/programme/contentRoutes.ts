/**
 * The routes of the pages on which students study a content item or write its homework. A content item is a lesson,
 * meeting, exercise or questionnaire of a learning day.
 */

import type { ZarvicContentType, ZarvicResourceType, ZarvicContent } from '@/apis/records/programme'
import { hasHomework, HOMEWORK_RESOURCE_TYPES, isContentCompleted, isContentOpen, getContentTitle } from './contents'
import { getZarvicRoute } from './routes'
import { parseId } from './values'

/** What the functions below need to know besides the content item. */
export interface ZarvicNavigationContext {
  /** The id of the period, which is one run of the class programme. */
  activityId?: number
  studentId?: number
  /** The time that decides whether a content item is open. By default, this is the current time. */
  now?: number
}

/**
 * Returns all values that the query of a page may contain. Invalid ids are `undefined`, and left out of the route. The
 * pages of questionnaires have names of their own for `contentId` and `resourceId`.
 */
function getQueryValues(content: ZarvicContent, context: ZarvicNavigationContext) {
  const toValidId = (value: unknown) => parseId(value) || undefined
  return {
    activityId: toValidId(context.activityId),
    studentId: toValidId(context.studentId),
    contentId: toValidId(content.id),
    zarvicContentId: toValidId(content.id), // For questionnaires
    resourceId: toValidId(content.resourceId),
    questionnaireId: toValidId(content.resourceId), // For questionnaires
    scheduleId: toValidId(content.legacyScheduleId),
    resourceType: content.resourceType,
    // The pages of questionnaires expect `finish` and `editableAfterSubmit` as 1 or 0.
    finish: isContentCompleted(content) ? 1 : 0,
    editableAfterSubmit: 0,
    title: getContentTitle(content),
    homeworkStatus: content.homeworkStatus ?? 'NOT_SUBMITTED',
  }
}

type QueryKey = keyof ReturnType<typeof getQueryValues>
type IdKey = 'activityId' | 'studentId' | 'contentId' | 'resourceId' | 'scheduleId'

interface ContentPage {
  /** Below `pages/zarvic`. */
  path: string
  queryKeys: QueryKey[]
  /**
   * Without these ids, the content item isn't fully set up yet, and has no route. Some of them aren't part of the
   * query, and only checked.
   */
  requiredIds: IdKey[]
}

const STUDENT_KEYS: QueryKey[] = ['activityId', 'studentId']
const LESSON_KEYS: QueryKey[] = [...STUDENT_KEYS, 'contentId', 'resourceType', 'resourceId', 'scheduleId']
const FORM_KEYS: QueryKey[] = [
  ...STUDENT_KEYS,
  'scheduleId',
  'questionnaireId',
  'finish',
  'editableAfterSubmit',
  'zarvicContentId',
]

const BASIC_IDS: IdKey[] = ['activityId', 'studentId', 'contentId', 'resourceId']
const IDS_WITH_SCHEDULE: IdKey[] = [...BASIC_IDS, 'scheduleId']

const LESSON_PAGE: ContentPage = { path: 'course/Detail', queryKeys: LESSON_KEYS, requiredIds: BASIC_IDS }
const HOMEWORK_PAGE: ContentPage = {
  path: 'homework/Edit',
  queryKeys: [...LESSON_KEYS, 'homeworkStatus'],
  requiredIds: IDS_WITH_SCHEDULE,
}

const CONTENT_PAGES: Record<ZarvicContentType, Partial<Record<ZarvicResourceType, ContentPage>>> = {
  COURSE: { COURSE: LESSON_PAGE, VIDEO: LESSON_PAGE, AUDIO: LESSON_PAGE, IMG_TEXT: LESSON_PAGE },
  INTAKE_QUESTIONNAIRE: {
    QUESTIONNAIRE: { path: 'profile/Index', queryKeys: FORM_KEYS, requiredIds: IDS_WITH_SCHEDULE },
  },
  SURVEY: {
    QUESTIONNAIRE: { path: 'questionnaire/Detail', queryKeys: FORM_KEYS, requiredIds: IDS_WITH_SCHEDULE },
  },
  REFRAME_TRAINING: {
    REFRAME_SCENE: {
      path: 'training/Detail',
      queryKeys: [...STUDENT_KEYS, 'contentId'],
      requiredIds: BASIC_IDS,
    },
    REFRAME_TRAINING: {
      path: 'training/Legacy',
      queryKeys: ['activityId', 'contentId', 'resourceId', 'scheduleId', 'title'],
      // This page finds out the student's id by itself.
      requiredIds: ['activityId', 'contentId', 'resourceId', 'scheduleId'],
    },
  },
  FINAL_EXAM: {
    // The server finds the exam by the period. Only exams of the older exam system belong to a schedule.
    EXAM: { path: 'exam/Exam', queryKeys: STUDENT_KEYS, requiredIds: IDS_WITH_SCHEDULE },
    ZARVIC_EXAM: { path: 'exam/Exam', queryKeys: STUDENT_KEYS, requiredIds: BASIC_IDS },
  },
  LIVE_REMINDER: {
    MEETING: {
      path: 'meeting/Detail',
      queryKeys: [...STUDENT_KEYS, 'contentId', 'resourceId', 'scheduleId'],
      requiredIds: BASIC_IDS,
    },
  },
}

/**
 * Returns the route of the page for a content item. Returns `null` if the item isn't open yet, if it lacks a required
 * id, or if the app has no page for its type.
 */
export function getProgrammeContentRoute(content: ZarvicContent, context: ZarvicNavigationContext): string | null {
  const contentPage = content.resourceType && CONTENT_PAGES[content.type]?.[content.resourceType]
  return contentPage ? buildContentRoute(contentPage, content, context) : null
}

/**
 * Returns the route of the page on which the student writes the homework, or `null` if the content has no homework or
 * isn't open.
 */
export function getHomeworkEditorRoute(content: ZarvicContent, context: ZarvicNavigationContext): string | null {
  const supportsHomework = HOMEWORK_RESOURCE_TYPES[content.type]?.some((type) => type === content.resourceType)
  if (!supportsHomework || !hasHomework(content)) return null
  return buildContentRoute(HOMEWORK_PAGE, content, context)
}

function buildContentRoute(
  { path, queryKeys, requiredIds }: ContentPage,
  content: ZarvicContent,
  context: ZarvicNavigationContext,
): string | null {
  if (!isContentOpen(content, context.now)) return null
  const values = getQueryValues(content, context)
  const hasRequiredIds = requiredIds.every((key) => values[key] !== undefined)
  if (!hasRequiredIds) return null
  const query = Object.fromEntries(queryKeys.map((key) => [key, values[key]]))
  return getZarvicRoute(path, query)
}

// The platform's names for these functions.
export { getProgrammeContentRoute as resolveZarvicContentRoute, getHomeworkEditorRoute as resolveZarvicHomeworkRoute }
