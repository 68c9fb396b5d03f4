import type { RequestError } from '@/apis/http'
import type { ContentType, RecordType, ResourceType, ZarvicContent } from '@/apis/records/programme'
import { back, queryOf, replace, routeText, switchTab, type Params } from '@/navigation'
import { openLogin } from '@/store/gate'
import { hasHomework, isCompleted, isZarvicContentOpen, titleForZarvicContent } from './contents'
import { AUTH_REQUIRED, errorCode } from './errors'
import { idOf } from './values'

export interface ZarvicNavigationContext {
  activityId?: number
  studentId?: number
  now?: number
}

/** The address of a programme page, such as `class/Index`. */
export const zarvicRoute = (page: string, params: Params) =>
  routeText({ path: `pages/zarvic/${page}`, query: queryOf(params) })

export const LESSON_TYPES: ResourceType[] = ['COURSE', 'VIDEO', 'AUDIO', 'IMG_TEXT']
/** A lesson that is only heard has no homework. */
export const HOMEWORK_TYPES: Partial<Record<ContentType, ResourceType[]>> = {
  COURSE: ['COURSE', 'VIDEO', 'IMG_TEXT'],
  LIVE_REMINDER: ['MEETING'],
}

/** What a content's route can say; an id that is no id is left out. */
function valuesOf(content: ZarvicContent, context: ZarvicNavigationContext) {
  const id = (value: unknown) => idOf(value) || undefined
  return {
    activityId: id(context.activityId),
    studentId: id(context.studentId),
    contentId: id(content.id),
    zarvicContentId: id(content.id),
    resourceId: id(content.resourceId),
    questionnaireId: id(content.resourceId),
    scheduleId: id(content.legacyScheduleId),
    resourceType: content.resourceType,
    finish: isCompleted(content) ? 1 : 0,
    editableAfterSubmit: 0,
    title: titleForZarvicContent(content),
    homeworkStatus: content.homeworkStatus ?? 'NOT_SUBMITTED',
  }
}
type Key = keyof ReturnType<typeof valuesOf>

interface Way {
  page: string
  /** Beside the period, the content and its resource. */
  needs: Key[]
  keys: Key[]
}
const STUDENT: Key[] = ['studentId']
const SCHEDULED: Key[] = ['studentId', 'scheduleId']
const PERIOD: Key[] = ['activityId', 'studentId']
const LESSON: Key[] = [...PERIOD, 'contentId', 'resourceType', 'resourceId', 'scheduleId']
const FORM: Key[] = [...PERIOD, 'scheduleId', 'questionnaireId', 'finish', 'editableAfterSubmit', 'zarvicContentId']

const lesson: Way = { page: 'course/Detail', needs: STUDENT, keys: LESSON }
const homework: Way = { page: 'homework/Edit', needs: SCHEDULED, keys: [...LESSON, 'homeworkStatus'] }
const WAYS: Record<ContentType, Partial<Record<ResourceType, Way>>> = {
  COURSE: { COURSE: lesson, VIDEO: lesson, AUDIO: lesson, IMG_TEXT: lesson },
  INTAKE_QUESTIONNAIRE: { QUESTIONNAIRE: { page: 'profile/Index', needs: SCHEDULED, keys: FORM } },
  SURVEY: { QUESTIONNAIRE: { page: 'questionnaire/Detail', needs: SCHEDULED, keys: FORM } },
  REFRAME_TRAINING: {
    REFRAME_SCENE: { page: 'training/Detail', needs: STUDENT, keys: [...PERIOD, 'contentId'] },
    REFRAME_TRAINING: {
      page: 'training/Legacy',
      needs: ['scheduleId'],
      keys: ['activityId', 'contentId', 'resourceId', 'scheduleId', 'title'],
    },
  },
  FINAL_EXAM: {
    EXAM: { page: 'exam/Exam', needs: SCHEDULED, keys: PERIOD },
    ZARVIC_EXAM: { page: 'exam/Exam', needs: STUDENT, keys: PERIOD },
  },
  LIVE_REMINDER: {
    MEETING: { page: 'meeting/Detail', needs: STUDENT, keys: [...PERIOD, 'contentId', 'resourceId', 'scheduleId'] },
  },
}

function routeBy(way: Way | undefined, content: ZarvicContent, context: ZarvicNavigationContext): string | null {
  if (!way || !isZarvicContentOpen(content, context.now)) return null
  const values = valuesOf(content, context)
  const needed: Key[] = ['activityId', 'contentId', 'resourceId', ...way.needs]
  if (!needed.every((key) => values[key])) return null
  return zarvicRoute(way.page, Object.fromEntries(way.keys.map((key) => [key, values[key]])))
}

/** The page that studies a content; none while it is closed or lacks an id. */
export const resolveZarvicContentRoute = (content: ZarvicContent, context: ZarvicNavigationContext) =>
  routeBy(content.resourceType && WAYS[content.type]?.[content.resourceType], content, context)

export function resolveZarvicHomeworkRoute(content: ZarvicContent, context: ZarvicNavigationContext) {
  const fits = HOMEWORK_TYPES[content.type]?.some((type) => type === content.resourceType)
  return fits && hasHomework(content) ? routeBy(homework, content, context) : null
}

/** `studentId` is the record's author. */
export const recordRoute = (record: {
  activityId: number
  studentId: number
  recordId: number
  recordType: RecordType
}) => zarvicRoute('record/Index', record)

export type TabKey = 'learning' | 'course' | 'class' | 'mine'

export function resolveZarvicTabRoute(tab: TabKey, period: unknown): string | null {
  const activityId = idOf(period)
  if (!activityId) return null
  if (tab === 'learning' || tab === 'course') return zarvicRoute('home/Index', { activityId, tab })
  return zarvicRoute(tab === 'class' ? 'class/Index' : 'my/Index', { activityId })
}

/** The tabs replace each other, so that they never pile up. */
export function openZarvicTab(tab: TabKey, period: unknown) {
  const route = resolveZarvicTabRoute(tab, period)
  if (route) void replace(route)
}

/** Back one page. With nothing below, `otherwise` takes this page's place, or else the app's home tab. */
export async function backFromZarvic(otherwise?: string | null): Promise<void> {
  if ((await back()).ok) return
  await (otherwise ? replace(otherwise) : switchTab('pages/index/Index'))
}

/** Whether a refusal is the programme's way of saying that the login has ended; then the next one is asked for. */
export function leadsToLogin(refusal: RequestError): boolean {
  if (errorCode(refusal) !== AUTH_REQUIRED) return false
  refusal.handled = true
  void openLogin()
  return true
}
