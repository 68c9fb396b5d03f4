import type { RequestError } from '@/apis/http'
import type { ContentType, RecordType, ResourceType, ZarvicContent } from '@/apis/records/programme'
import { buildLink, back, replace, switchTab, type Params } from '@/navigation'
import { openLogin } from '@/store/gate'
import { hasHomework, isContentCompleted, isZarvicContentOpen, titleForZarvicContent } from './contents'
import { AUTH_REQUIRED, getErrorCode } from './errors'
import { parseId } from './values'

export interface ZarvicNavigationContext {
  activityId?: number
  studentId?: number
  now?: number
}

/** Builds the route of a page of the programme. `page` is its path below `pages/zarvic`, such as `class/Index`. */
export const getZarvicRoute = (page: string, params: Params) => buildLink(`pages/zarvic/${page}`, params)

export const LESSON_TYPES: ResourceType[] = ['COURSE', 'VIDEO', 'AUDIO', 'IMG_TEXT']
/** Which resources may have homework. Lessons that are only an audio have none. */
export const HOMEWORK_TYPES: Partial<Record<ContentType, ResourceType[]>> = {
  COURSE: ['COURSE', 'VIDEO', 'IMG_TEXT'],
  LIVE_REMINDER: ['MEETING'],
}

/** Every value that the query of a content's page may contain. Invalid ids are `undefined`. */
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
type QueryKey = keyof ReturnType<typeof getQueryValues>

interface ContentPage {
  page: string
  /** Without these values the page can't open. All pages also need `activityId`, `contentId` and `resourceId`. */
  requiredKeys: QueryKey[]
  queryKeys: QueryKey[]
}

const PERIOD_KEYS: QueryKey[] = ['activityId', 'studentId']
const LESSON_KEYS: QueryKey[] = [...PERIOD_KEYS, 'contentId', 'resourceType', 'resourceId', 'scheduleId']
const FORM_KEYS: QueryKey[] = [
  ...PERIOD_KEYS,
  'scheduleId',
  'questionnaireId',
  'finish',
  'editableAfterSubmit',
  'zarvicContentId',
]

const LESSON_PAGE: ContentPage = { page: 'course/Detail', requiredKeys: ['studentId'], queryKeys: LESSON_KEYS }
const HOMEWORK_PAGE: ContentPage = {
  page: 'homework/Edit',
  requiredKeys: ['studentId', 'scheduleId'],
  queryKeys: [...LESSON_KEYS, 'homeworkStatus'],
}
const CONTENT_PAGES: Record<ContentType, Partial<Record<ResourceType, ContentPage>>> = {
  COURSE: { COURSE: LESSON_PAGE, VIDEO: LESSON_PAGE, AUDIO: LESSON_PAGE, IMG_TEXT: LESSON_PAGE },
  INTAKE_QUESTIONNAIRE: {
    QUESTIONNAIRE: { page: 'profile/Index', requiredKeys: ['studentId', 'scheduleId'], queryKeys: FORM_KEYS },
  },
  SURVEY: {
    QUESTIONNAIRE: { page: 'questionnaire/Detail', requiredKeys: ['studentId', 'scheduleId'], queryKeys: FORM_KEYS },
  },
  REFRAME_TRAINING: {
    REFRAME_SCENE: {
      page: 'training/Detail',
      requiredKeys: ['studentId'],
      queryKeys: [...PERIOD_KEYS, 'contentId'],
    },
    REFRAME_TRAINING: {
      page: 'training/Legacy',
      requiredKeys: ['scheduleId'],
      queryKeys: ['activityId', 'contentId', 'resourceId', 'scheduleId', 'title'],
    },
  },
  FINAL_EXAM: {
    EXAM: { page: 'exam/Exam', requiredKeys: ['studentId', 'scheduleId'], queryKeys: PERIOD_KEYS },
    ZARVIC_EXAM: { page: 'exam/Exam', requiredKeys: ['studentId'], queryKeys: PERIOD_KEYS },
  },
  LIVE_REMINDER: {
    MEETING: {
      page: 'meeting/Detail',
      requiredKeys: ['studentId'],
      queryKeys: [...PERIOD_KEYS, 'contentId', 'resourceId', 'scheduleId'],
    },
  },
}

/** The route of the page on which a content is studied. `null` if the content isn't open yet or lacks an id. */
export function resolveZarvicContentRoute(content: ZarvicContent, context: ZarvicNavigationContext): string | null {
  const contentPage = content.resourceType && CONTENT_PAGES[content.type]?.[content.resourceType]
  return contentPage ? buildContentRoute(contentPage, content, context) : null
}

/** The route of the page on which the homework of a content is written. `null` if it has none, or isn't open yet. */
export function resolveZarvicHomeworkRoute(content: ZarvicContent, context: ZarvicNavigationContext): string | null {
  const mayHaveHomework = HOMEWORK_TYPES[content.type]?.some((type) => type === content.resourceType)
  return mayHaveHomework && hasHomework(content) ? buildContentRoute(HOMEWORK_PAGE, content, context) : null
}

function buildContentRoute(
  { page, requiredKeys, queryKeys }: ContentPage,
  content: ZarvicContent,
  context: ZarvicNavigationContext,
): string | null {
  if (!isZarvicContentOpen(content, context.now)) return null
  const values = getQueryValues(content, context)
  const allRequiredKeys: QueryKey[] = ['activityId', 'contentId', 'resourceId', ...requiredKeys]
  if (!allRequiredKeys.every((key) => values[key])) return null
  return getZarvicRoute(page, Object.fromEntries(queryKeys.map((key) => [key, values[key]])))
}

/** `studentId` is the author of the record. */
export const getRecordRoute = (record: {
  activityId: number
  studentId: number
  recordId: number
  recordType: RecordType
}) => getZarvicRoute('record/Index', record)

export type TabKey = 'learning' | 'course' | 'class' | 'mine'

export function resolveZarvicTabRoute(tab: TabKey, period: unknown): string | null {
  const activityId = parseId(period)
  if (!activityId) return null
  if (tab === 'learning' || tab === 'course') return getZarvicRoute('home/Index', { activityId, tab })
  return getZarvicRoute(tab === 'class' ? 'class/Index' : 'my/Index', { activityId })
}

/** Opens a tab of the programme in place of the current one, so that the back key leaves the programme at once. */
export function openZarvicTab(tab: TabKey, period: unknown) {
  const route = resolveZarvicTabRoute(tab, period)
  if (route) void replace(route)
}

/**
 * Goes back one page. If there is none, `fallbackRoute` replaces the current page. Without that, the app's home tab
 * opens.
 */
export async function backFromZarvic(fallbackRoute?: string | null): Promise<void> {
  const { ok: wentBack } = await back()
  if (wentBack) return
  await (fallbackRoute ? replace(fallbackRoute) : switchTab('pages/index/Index'))
}

/**
 * Opens the login page if the server has rejected a request because nobody is logged in. The programme reports this
 * with a code of its own, which the app doesn't react to elsewhere. Returns whether that was the reason.
 */
export function openLoginIfRequired(rejection: RequestError): boolean {
  if (getErrorCode(rejection) !== AUTH_REQUIRED) return false
  rejection.reason = 'redirected'
  void openLogin()
  return true
}
