import type { ZarvicContentType, HomeworkStatus, ZarvicContent } from '@/apis/records/programme'
import { resolveZarvicContentRoute, resolveZarvicHomeworkRoute, type ZarvicNavigationContext } from '../contentRoutes'
import { isContentCompleted, isHomeworkSubmitted, isZarvicContentOpen } from '../contents'
import type { IconName } from '../kit/icons'

/**
 * What the two tabs of the home page have in common: both show the content items of a day and their homework as rows.
 * The learning tab draws them as cards (`describeCard`), and the course tab as rows of a map (`describeMapRow`). The
 * texts differ on purpose.
 */

export interface ContentRow {
  content: ZarvicContent
  /** Whether the row stands for the homework of the content item, instead of the item itself. */
  homework: boolean
}
export type RowContext = ZarvicNavigationContext & { now: number }

interface ContentKind {
  cardType: string
  mapType: string
  icon: IconName
  /** Set if the map has another icon than the cards. */
  mapIcon?: IconName
}
const OTHER_KIND: ContentKind = { cardType: '学习内容', mapType: '学习内容', icon: 'record' }
const KINDS: Record<ZarvicContentType, ContentKind> = {
  INTAKE_QUESTIONNAIRE: { cardType: '信息收集', mapType: '学习信息问卷', icon: 'survey' },
  LIVE_REMINDER: { cardType: '学习内容', mapType: '腾讯会议直播课程', icon: 'clock' },
  REFRAME_TRAINING: { cardType: 'roza', mapType: '转念训练', icon: 'check' },
  COURSE: { cardType: '今日课程', mapType: '课程', icon: 'play' },
  FINAL_EXAM: { cardType: '结业考试', mapType: '结业考试', icon: 'exam' },
  SURVEY: { cardType: '问卷调查', mapType: '问卷调查', icon: 'pencil', mapIcon: 'survey' },
}
export const getKind = ({ type }: ZarvicContent) => KINDS[type] ?? OTHER_KIND

const HOMEWORK_ACTIONS: Record<HomeworkStatus, string> = {
  NOT_SUBMITTED: '写作业',
  DRAFT: '继续填写',
  SUBMITTED: '已提交',
  COMMENTED: '已点评',
}
export const getHomeworkAction = ({ homeworkStatus = 'NOT_SUBMITTED' }: ZarvicContent) =>
  HOMEWORK_ACTIONS[homeworkStatus] ?? HOMEWORK_ACTIONS.NOT_SUBMITTED

export const isRowDone = ({ content, homework: isHomework }: ContentRow) =>
  isHomework ? isHomeworkSubmitted(content) : isContentCompleted(content)

/** Returns the route of the page that the row opens. `null` if the row can't be opened yet. */
export const getRowRoute = ({ content, homework: isHomework }: ContentRow, context: RowContext) =>
  isHomework ? resolveZarvicHomeworkRoute(content, context) : resolveZarvicContentRoute(content, context)

export interface RowState {
  /** The content item has opened. The row may still lack a page, for example because an editor has to finish it. */
  isOpen: boolean
  isDone: boolean
  canOpen: boolean
  /** A lesson to study next, which the page highlights. */
  isPrimary: boolean
}

export function getRowState(row: ContentRow, context: RowContext, isDayLocked = false): RowState {
  const isOpen = !isDayLocked && isZarvicContentOpen(row.content, context.now)
  const isDone = isRowDone(row)
  const canOpen = isOpen && getRowRoute(row, context) !== null
  const isLesson = !row.homework && row.content.type === 'COURSE'
  return { isOpen, isDone, canOpen, isPrimary: canOpen && !isDone && isLesson }
}
