import type { ContentType, HomeworkStatus, ZarvicContent, ZarvicLearningDay } from '@/apis/records/programme'
import { formatTime } from '@/utils/dates'
import { formatInChina, parseIsoTime, startOfChinaDay } from '../chinaTime'
import { isContentCompleted, isHomeworkSubmitted, isZarvicContentOpen, titleForZarvicContent } from '../contents'
import type { IconName, Tone } from '../kit/icons'
import { isMeeting, resolveZarvicLiveState } from '../meeting'
import { normalizeZarvicResourceConfig } from '../resourceConfig'
import { resolveZarvicContentRoute, resolveZarvicHomeworkRoute, type ZarvicNavigationContext } from '../contentRoutes'

/**
 * What the rows of a day show. The learning tab draws them as cards (`describeCard`), the course tab as rows of its map
 * (`describeMapRow`). The two use different texts for the same row, which is intended.
 */

export interface ContentRow {
  content: ZarvicContent
  /** The row is for the homework of the content, not for the content itself. */
  homework: boolean
}
type RowContext = ZarvicNavigationContext & { now: number }

interface ContentKind {
  cardType: string
  mapType: string
  icon: IconName
  /** Set if the map has another icon than the cards. */
  mapIcon?: IconName
}
const OTHER_KIND: ContentKind = { cardType: '学习内容', mapType: '学习内容', icon: 'record' }
const KINDS: Record<ContentType, ContentKind> = {
  INTAKE_QUESTIONNAIRE: { cardType: '信息收集', mapType: '学习信息问卷', icon: 'survey' },
  LIVE_REMINDER: { ...OTHER_KIND, mapType: '腾讯会议直播课程', icon: 'clock' },
  REFRAME_TRAINING: { cardType: 'roza', mapType: '转念训练', icon: 'check' },
  COURSE: { cardType: '今日课程', mapType: '课程', icon: 'play' },
  FINAL_EXAM: { cardType: '结业考试', mapType: '结业考试', icon: 'exam' },
  SURVEY: { cardType: '问卷调查', mapType: '问卷调查', icon: 'pencil', mapIcon: 'survey' },
}
const getKind = ({ type }: ZarvicContent) => KINDS[type] ?? OTHER_KIND

const HOMEWORK_ACTIONS: Record<HomeworkStatus, string> = {
  NOT_SUBMITTED: '写作业',
  DRAFT: '继续填写',
  SUBMITTED: '已提交',
  COMMENTED: '已点评',
}
const getHomeworkAction = ({ homeworkStatus = 'NOT_SUBMITTED' }: ZarvicContent) =>
  HOMEWORK_ACTIONS[homeworkStatus] ?? HOMEWORK_ACTIONS.NOT_SUBMITTED

export const isRowDone = ({ content, homework }: ContentRow) =>
  homework ? isHomeworkSubmitted(content) : isContentCompleted(content)

/** The page that a row opens. `null` if it can't be opened yet. */
export const getRowRoute = ({ content, homework }: ContentRow, context: RowContext) =>
  homework ? resolveZarvicHomeworkRoute(content, context) : resolveZarvicContentRoute(content, context)

function getRowState(row: ContentRow, context: RowContext, isDayLocked = false) {
  const isOpen = !isDayLocked && isZarvicContentOpen(row.content, context.now)
  const isDone = isRowDone(row)
  const canOpen = isOpen && getRowRoute(row, context) !== null
  const isLesson = !row.homework && row.content.type === 'COURSE'
  return { isOpen, isDone, canOpen, isPrimary: canOpen && !isDone && isLesson }
}
type RowState = ReturnType<typeof getRowState>

export function describeCard(row: ContentRow, context: RowContext) {
  const { content, homework } = row
  const state = getRowState(row, context)
  const title = titleForZarvicContent(content)
  const type = homework ? '课程作业' : getKind(content).cardType
  const action = getCardAction(row, state)
  const labelAction = state.isDone && state.canOpen ? '查看已完成内容' : action
  return {
    ...state,
    title,
    action,
    icon: getCardIcon(row, state),
    tone: getCardTone(row, state),
    subtitle: state.isOpen ? type : `${type} · ${formatOpeningDay(content)}开放`,
    ariaLabel: `${labelAction}：${title}${homework ? '作业' : ''}`,
  }
}

function getCardAction({ content, homework }: ContentRow, { isOpen, isDone, canOpen, isPrimary }: RowState): string {
  if (homework && isDone) return isOpen ? getHomeworkAction(content) : '尚未开放'
  if (!isOpen) return '待学习'
  if (!canOpen) return '待配置'
  if (homework) return getHomeworkAction(content)
  if (isPrimary) return '去学习'
  if (isDone) return '已完成'
  return content.type === 'FINAL_EXAM' ? '进入考试' : '去完成'
}

function getCardIcon({ content, homework }: ContentRow, { isOpen }: RowState): IconName {
  if (!isOpen) return 'lock'
  return homework ? 'pencil' : getKind(content).icon
}

function getCardTone({ content, homework }: ContentRow, { isOpen }: RowState): Tone {
  if (!isOpen) return 'soft'
  return !homework && content.type === 'COURSE' ? 'orange' : 'green'
}

/** `03-05`. A date that can't be read is shown as the server sent it. */
function formatOpeningDay({ openAt }: ZarvicContent): string {
  if (!openAt) return '待确定'
  return formatTime(parseIsoTime(openAt)).slice(5) || String(openAt).slice(0, 5)
}

const MAP_TONES: Partial<Record<ContentType, Tone>> = { REFRAME_TRAINING: 'green', COURSE: 'orange' }
/** Ends the status of a row that can be opened. Only screen readers get it, since the row itself shows an icon. */
const ARROW = ' ›'

/** `isDayNode`: the day stands on the map by itself, because it has no subject. */
export function describeMapRow(
  row: ContentRow,
  context: RowContext,
  day: Pick<ZarvicLearningDay, 'status'>,
  isDayNode: boolean,
) {
  const { content, homework } = row
  const isDayLocked = day.status === 'LOCKED'
  const state = getRowState(row, context, isDayLocked)
  const isActive = homework ? state.canOpen : state.isOpen
  const isIntake = isDayNode && !homework && content.type === 'INTAKE_QUESTIONNAIRE'
  const showsArchive = isIntake && state.isDone && state.canOpen

  const kind = getKind(content)
  const title = homework ? '课后作业' : getMapTitle(content)
  const speaker = isMeeting(content) && normalizeZarvicResourceConfig(content.resourceConfig).speaker
  const type = speaker ? `${speaker} · ${kind.mapType}` : kind.mapType
  const hidesType = homework || isIntake || type === title

  const status = getMapStatus(row, state, context.now)
  let action = (state.canOpen && formatMeetingStart(row, context.now)) || status.replace(ARROW, '')
  if (showsArchive) action = '查看档案'
  if (isDayNode && isDayLocked) action = '未解锁'

  return {
    canOpen: state.canOpen,
    isPrimary: state.isPrimary,
    isLocked: !isActive,
    hasCheckMark: isActive && state.isDone && !showsArchive,
    title,
    type: hidesType ? '' : type,
    icon: homework ? 'pencil' : (kind.mapIcon ?? kind.icon),
    tone: (!homework && MAP_TONES[content.type]) || 'neutral',
    action,
    ariaLabel: getMapLabel(row, state, status),
  }
}

export function getMapTitle(content: ZarvicContent): string {
  const title = titleForZarvicContent(content)
  return content.type === 'REFRAME_TRAINING' && title === 'roza' ? '转念训练' : title
}

function getMapStatus({ content, homework }: ContentRow, { isOpen, isDone }: RowState, now: number): string {
  if (!isOpen) return '待开放'
  if (homework) return getHomeworkAction(content) + (isDone ? '' : ARROW)
  if (isMeeting(content)) return resolveZarvicLiveState(content, now).label
  if (isDone) return '已完成'
  return (content.completionStatus === 'IN_PROGRESS' ? '继续学习' : '去学习') + ARROW
}

/** When a meeting starts: `今晚19:30`, or just the time if that is on another day. Empty for anything else. */
function formatMeetingStart({ content, homework }: ContentRow, now: number): string {
  if (homework || !isMeeting(content) || resolveZarvicLiveState(content, now).key !== 'UPCOMING') return ''
  const startsAt = parseIsoTime(content.openAt)
  const { time } = formatInChina(startsAt)!
  const isToday = startOfChinaDay(startsAt) === startOfChinaDay(now)
  if (!isToday) return time
  return (time >= '18:00' ? '今晚' : '今天') + time
}

function getMapLabel({ content, homework }: ContentRow, { canOpen, isDone }: RowState, status: string): string {
  const title = getMapTitle(content)
  if (homework) return `${status}：${title}作业`
  if (!canOpen) return `${title}，${status}`
  if (isDone) return `查看已完成内容：${title}`
  return `${isMeeting(content) ? '查看课程' : '去学习'}：${title}`
}
