/**
 * The routes of the pages on which students study a content item or write its homework. A content item is a lesson,
 * meeting, exercise or questionnaire of a learning day.
 */

import type { ZarvicContentType, ZarvicResourceType, ZarvicContent } from '@/apis/records/programme'
import {
  hasHomework,
  HOMEWORK_RESOURCE_TYPES,
  isContentCompleted,
  isZarvicContentOpen,
  titleForZarvicContent,
} from './contents'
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
 * Returns all values that the query of a page may contain. Invalid ids are `undefined`, and left out of the route. Some
 * pages have other names for the same id: a questionnaire's `zarvicContentId` is what lessons call `contentId`.
 */
function getQueryValues(content: ZarvicContent, context: ZarvicNavigationContext) {
  const toValidId = (value: unknown) => parseId(value) || undefined
  return {
    activityId: toValidId(context.activityId),
    studentId: toValidId(context.studentId),
    contentId: toValidId(content.id),
    zarvicContentId: toValidId(content.id),
    resourceId: toValidId(content.resourceId),
    questionnaireId: toValidId(content.resourceId),
    scheduleId: toValidId(content.legacyScheduleId),
    resourceType: content.resourceType,
    finish: isContentCompleted(content) ? 1 : 0,
    editableAfterSubmit: 0, // Submitted forms can't be changed.
    title: titleForZarvicContent(content),
    homeworkStatus: content.homeworkStatus ?? 'NOT_SUBMITTED',
  }
}

type QueryKey = keyof ReturnType<typeof getQueryValues>
type IdKey = 'activityId' | 'studentId' | 'contentId' | 'resourceId' | 'scheduleId'

interface ContentPage {
  /** The path below `pages/zarvic`. */
  page: string
  queryKeys: QueryKey[]
  /**
   * Without these ids and those of `ALWAYS_REQUIRED_IDS`, there is no route. A content item that lacks one isn't fully
   * set up yet, even if the query doesn't contain the id.
   */
  requiredIds: IdKey[]
}
const ALWAYS_REQUIRED_IDS: IdKey[] = ['activityId', 'contentId', 'resourceId']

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

const LESSON_PAGE: ContentPage = { page: 'course/Detail', queryKeys: LESSON_KEYS, requiredIds: ['studentId'] }
const HOMEWORK_PAGE: ContentPage = {
  page: 'homework/Edit',
  queryKeys: [...LESSON_KEYS, 'homeworkStatus'],
  requiredIds: ['studentId', 'scheduleId'],
}

const CONTENT_PAGES: Record<ZarvicContentType, Partial<Record<ZarvicResourceType, ContentPage>>> = {
  COURSE: { COURSE: LESSON_PAGE, VIDEO: LESSON_PAGE, AUDIO: LESSON_PAGE, IMG_TEXT: LESSON_PAGE },
  INTAKE_QUESTIONNAIRE: {
    QUESTIONNAIRE: { page: 'profile/Index', queryKeys: FORM_KEYS, requiredIds: ['studentId', 'scheduleId'] },
  },
  SURVEY: {
    QUESTIONNAIRE: { page: 'questionnaire/Detail', queryKeys: FORM_KEYS, requiredIds: ['studentId', 'scheduleId'] },
  },
  REFRAME_TRAINING: {
    REFRAME_SCENE: {
      page: 'training/Detail',
      queryKeys: [...STUDENT_KEYS, 'contentId'],
      requiredIds: ['studentId'],
    },
    REFRAME_TRAINING: {
      page: 'training/Legacy',
      queryKeys: ['activityId', 'contentId', 'resourceId', 'scheduleId', 'title'],
      requiredIds: ['scheduleId'],
    },
  },
  FINAL_EXAM: {
    // Exams of the older exam system belong to a schedule.
    EXAM: { page: 'exam/Exam', queryKeys: STUDENT_KEYS, requiredIds: ['studentId', 'scheduleId'] },
    ZARVIC_EXAM: { page: 'exam/Exam', queryKeys: STUDENT_KEYS, requiredIds: ['studentId'] },
  },
  LIVE_REMINDER: {
    MEETING: {
      page: 'meeting/Detail',
      queryKeys: [...STUDENT_KEYS, 'contentId', 'resourceId', 'scheduleId'],
      requiredIds: ['studentId'],
    },
  },
}

/**
 * Returns the route of the page for a content item. Returns `null` if the item isn't open yet, if it lacks a required
 * id, or if the app has no page for its type.
 */
export function resolveZarvicContentRoute(content: ZarvicContent, context: ZarvicNavigationContext): string | null {
  const contentPage = content.resourceType && CONTENT_PAGES[content.type]?.[content.resourceType]
  return contentPage ? buildContentRoute(contentPage, content, context) : null
}

/** Like `resolveZarvicContentRoute`, but for the page on which the student writes the homework. */
export function resolveZarvicHomeworkRoute(content: ZarvicContent, context: ZarvicNavigationContext): string | null {
  const supportsHomework = HOMEWORK_RESOURCE_TYPES[content.type]?.some((type) => type === content.resourceType)
  if (!supportsHomework || !hasHomework(content)) return null
  return buildContentRoute(HOMEWORK_PAGE, content, context)
}

function buildContentRoute(
  { page, queryKeys, requiredIds }: ContentPage,
  content: ZarvicContent,
  context: ZarvicNavigationContext,
): string | null {
  if (!isZarvicContentOpen(content, context.now)) return null
  const values = getQueryValues(content, context)
  const hasRequiredIds = [...ALWAYS_REQUIRED_IDS, ...requiredIds].every((key) => values[key] !== undefined)
  if (!hasRequiredIds) return null
  const query = Object.fromEntries(queryKeys.map((key) => [key, values[key]]))
  return getZarvicRoute(page, query)
}
