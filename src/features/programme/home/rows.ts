/**
 * What the two tabs of the home page have in common: both show the content items of a day and their homework as rows.
 * The learning tab draws them as cards (`describeCard`), and the course tab as rows of a map (`describeMapRow`). Each
 * tab has its own texts: a card says what to do today, and the map what the period consists of.
 */

import type { ZarvicContentType, HomeworkStatus, ZarvicContent } from '@/apis/records/programme'
import { getProgrammeContentRoute, getHomeworkEditorRoute, type ZarvicNavigationContext } from '../contentRoutes'
import { isContentCompleted, isHomeworkSubmitted, isContentOpen } from '../contents'
import type { ContentRow } from '../dayRows'
import type { IconName } from '../kit/icons'
import { EXERCISE_NAME } from '../reframe'

export type RowContext = ZarvicNavigationContext & { now: number }

interface ContentKind {
  /** What the cards call this kind of content. */
  cardLabel: string
  /** What the map calls it. */
  mapLabel: string
  icon: IconName
  /** Set if the map has another icon than the cards. */
  mapIcon?: IconName
}
const KINDS: Record<ZarvicContentType, ContentKind> = {
  INTAKE_QUESTIONNAIRE: { cardLabel: '信息收集', mapLabel: '学习信息问卷', icon: 'survey' },
  LIVE_REMINDER: { cardLabel: '学习内容', mapLabel: '腾讯会议直播课程', icon: 'clock' },
  REFRAME_TRAINING: { cardLabel: EXERCISE_NAME, mapLabel: '转念训练', icon: 'check' },
  COURSE: { cardLabel: '今日课程', mapLabel: '课程', icon: 'play' },
  FINAL_EXAM: { cardLabel: '结业考试', mapLabel: '结业考试', icon: 'exam' },
  SURVEY: { cardLabel: '问卷调查', mapLabel: '问卷调查', icon: 'pencil', mapIcon: 'survey' },
}

/** For types that the server has, but this version of the app doesn't know. */
const UNKNOWN_KIND: ContentKind = { cardLabel: '学习内容', mapLabel: '学习内容', icon: 'record' }

export const getKind = ({ type }: ZarvicContent) => KINDS[type] ?? UNKNOWN_KIND

const HOMEWORK_LABELS: Record<HomeworkStatus, string> = {
  NOT_SUBMITTED: '写作业',
  DRAFT: '继续填写',
  SUBMITTED: '已提交',
  COMMENTED: '已点评',
}

/** Returns the label for the status of the homework. An unknown status counts as not submitted. */
export const getHomeworkLabel = ({ homeworkStatus }: ZarvicContent) =>
  HOMEWORK_LABELS[homeworkStatus ?? 'NOT_SUBMITTED'] ?? HOMEWORK_LABELS.NOT_SUBMITTED

export const isRowDone = ({ content, homework: isHomework }: ContentRow) =>
  isHomework ? isHomeworkSubmitted(content) : isContentCompleted(content)

/** Returns the route of the page that the row opens. `null` if the row can't be opened yet. */
export const getRowRoute = ({ content, homework: isHomework }: ContentRow, context: RowContext) =>
  isHomework ? getHomeworkEditorRoute(content, context) : getProgrammeContentRoute(content, context)

export interface RowState {
  isHomework: boolean
  /** Whether the day has come on which the content item opens. */
  hasOpened: boolean
  /**
   * Whether the user can tap the row to open a page. An item that has opened may still lack its page, because an editor
   * has to finish the item first.
   */
  canOpen: boolean
  isDone: boolean
  /** Whether this is a lesson that the student can study and hasn't completed. The page highlights all of them. */
  isPrimary: boolean
}

export function getRowState(row: ContentRow, context: RowContext, isDayLocked = false): RowState {
  const { content, homework: isHomework } = row
  const hasOpened = !isDayLocked && isContentOpen(content, context.now)
  const canOpen = hasOpened && getRowRoute(row, context) !== null
  const isDone = isRowDone(row)
  const isLesson = !isHomework && content.type === 'COURSE'
  return { isHomework, hasOpened, canOpen, isDone, isPrimary: isLesson && canOpen && !isDone }
}
