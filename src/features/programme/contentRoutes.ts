import type { ZarvicContentType, ZarvicResourceType, ZarvicContent } from '@/apis/records/programme'
import { hasHomework, isContentCompleted, isZarvicContentOpen, titleForZarvicContent } from './contents'
import { getZarvicRoute } from './routes'
import { parseId } from './values'

/**
 * The routes of the pages on which students study a content item or write its homework. A content item is a lesson,
 * meeting, exercise or questionnaire of a learning day.
 */

/** What the routes contain besides the content item itself. */
export interface ZarvicNavigationContext {
  activityId?: number
  studentId?: number
  /** The time that decides whether a content item is open. By default, this is the current time. */
  now?: number
}

export const LESSON_TYPES: ZarvicResourceType[] = ['COURSE', 'VIDEO', 'AUDIO', 'IMG_TEXT']

/** Which resources may have homework. Audio lessons never have any. */
export const HOMEWORK_TYPES: Partial<Record<ZarvicContentType, ZarvicResourceType[]>> = {
  COURSE: ['COURSE', 'VIDEO', 'IMG_TEXT'],
  LIVE_REMINDER: ['MEETING'],
}

type QueryKey = keyof ReturnType<typeof getQueryValues>
interface ContentPage {
  /** The path below `pages/zarvic`. */
  page: string
  queryKeys: QueryKey[]
  /** Without these values and those of `ALWAYS_REQUIRED_KEYS`, the page can't open. */
  requiredKeys: QueryKey[]
}
const ALWAYS_REQUIRED_KEYS: QueryKey[] = ['activityId', 'contentId', 'resourceId']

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

const LESSON_PAGE: ContentPage = { page: 'course/Detail', queryKeys: LESSON_KEYS, requiredKeys: ['studentId'] }
const HOMEWORK_PAGE: ContentPage = {
  page: 'homework/Edit',
  queryKeys: [...LESSON_KEYS, 'homeworkStatus'],
  requiredKeys: ['studentId', 'scheduleId'],
}

const CONTENT_PAGES: Record<ZarvicContentType, Partial<Record<ZarvicResourceType, ContentPage>>> = {
  COURSE: { COURSE: LESSON_PAGE, VIDEO: LESSON_PAGE, AUDIO: LESSON_PAGE, IMG_TEXT: LESSON_PAGE },
  INTAKE_QUESTIONNAIRE: {
    QUESTIONNAIRE: { page: 'profile/Index', queryKeys: FORM_KEYS, requiredKeys: ['studentId', 'scheduleId'] },
  },
  SURVEY: {
    QUESTIONNAIRE: { page: 'questionnaire/Detail', queryKeys: FORM_KEYS, requiredKeys: ['studentId', 'scheduleId'] },
  },
  REFRAME_TRAINING: {
    REFRAME_SCENE: {
      page: 'training/Detail',
      queryKeys: [...STUDENT_KEYS, 'contentId'],
      requiredKeys: ['studentId'],
    },
    REFRAME_TRAINING: {
      page: 'training/Legacy',
      queryKeys: ['activityId', 'contentId', 'resourceId', 'scheduleId', 'title'],
      requiredKeys: ['scheduleId'],
    },
  },
  FINAL_EXAM: {
    EXAM: { page: 'exam/Exam', queryKeys: STUDENT_KEYS, requiredKeys: ['studentId', 'scheduleId'] },
    ZARVIC_EXAM: { page: 'exam/Exam', queryKeys: STUDENT_KEYS, requiredKeys: ['studentId'] },
  },
  LIVE_REMINDER: {
    MEETING: {
      page: 'meeting/Detail',
      queryKeys: [...STUDENT_KEYS, 'contentId', 'resourceId', 'scheduleId'],
      requiredKeys: ['studentId'],
    },
  },
}

/**
 * Returns the route of the page for a content item. `null` if the item isn't open yet, or if one of its ids is missing.
 */
export function resolveZarvicContentRoute(content: ZarvicContent, context: ZarvicNavigationContext): string | null {
  const contentPage = content.resourceType && CONTENT_PAGES[content.type]?.[content.resourceType]
  return contentPage ? buildContentRoute(contentPage, content, context) : null
}

/** Like `resolveZarvicContentRoute`, but for the page on which the student writes the homework. */
export function resolveZarvicHomeworkRoute(content: ZarvicContent, context: ZarvicNavigationContext): string | null {
  const mayHaveHomework = HOMEWORK_TYPES[content.type]?.some((type) => type === content.resourceType)
  return mayHaveHomework && hasHomework(content) ? buildContentRoute(HOMEWORK_PAGE, content, context) : null
}

function buildContentRoute(
  { page, queryKeys, requiredKeys }: ContentPage,
  content: ZarvicContent,
  context: ZarvicNavigationContext,
): string | null {
  if (!isZarvicContentOpen(content, context.now)) return null
  const values = getQueryValues(content, context)
  const hasRequiredValues = [...ALWAYS_REQUIRED_KEYS, ...requiredKeys].every((key) => values[key])
  if (!hasRequiredValues) return null
  const query = Object.fromEntries(queryKeys.map((key) => [key, values[key]]))
  return getZarvicRoute(page, query)
}

/**
 * Returns all values that the query of a page may contain. Invalid ids are `undefined`. Some pages have other names for
 * the same id: a questionnaire's `zarvicContentId` is what lessons call `contentId`.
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
    editableAfterSubmit: 0,
    title: titleForZarvicContent(content),
    homeworkStatus: content.homeworkStatus ?? 'NOT_SUBMITTED',
  }
}
