import type { ZarvicContentType, ZarvicContent, ZarvicLearningDay } from '@/apis/records/programme'
import { formatInChina, parseIsoTime, startOfChinaDay } from '../chinaTime'
import { titleForZarvicContent } from '../contents'
import type { Tone } from '../kit/icons'
import { isMeeting, resolveZarvicLiveState } from '../meeting'
import { normalizeZarvicResourceConfig } from '../resourceConfig'
import { getHomeworkAction, getKind, getRowState, type ContentRow, type RowContext, type RowState } from './rows'

const TONES: Partial<Record<ZarvicContentType, Tone>> = { REFRAME_TRAINING: 'green', COURSE: 'orange' }

/**
 * Ends the status of a row that can be opened. Only screen readers get the arrow, since the row itself shows an icon.
 */
const ARROW = ' ›'

/**
 * Returns what the course map shows in the row of a content item or of its homework. `isDayNode` means that the day
 * stands on the map by itself, because it has no subject.
 */
export function describeMapRow(
  row: ContentRow,
  context: RowContext,
  day: Pick<ZarvicLearningDay, 'status'>,
  isDayNode: boolean,
) {
  const { content, homework: isHomework } = row
  const isDayLocked = day.status === 'LOCKED'
  const state = getRowState(row, context, isDayLocked)
  const isActive = isHomework ? state.canOpen : state.isOpen
  const isEnrollmentProfile = isDayNode && !isHomework && content.type === 'INTAKE_QUESTIONNAIRE'
  const showsArchive = isEnrollmentProfile && state.isDone && state.canOpen

  const kind = getKind(content)
  const title = isHomework ? '课后作业' : getMapTitle(content)
  const type = getTypeText(content)
  const hidesType = isHomework || isEnrollmentProfile || type === title

  const status = getStatus(row, state, context.now)
  let action = status.replace(ARROW, '')
  if (state.canOpen && isUpcomingMeeting(row, context.now)) action = formatMeetingStart(content, context.now)
  if (showsArchive) action = '查看档案'
  if (isDayNode && isDayLocked) action = '未解锁'

  return {
    canOpen: state.canOpen,
    isPrimary: state.isPrimary,
    isLocked: !isActive,
    hasCheckMark: isActive && state.isDone && !showsArchive,
    title,
    type: hidesType ? '' : type,
    icon: isHomework ? 'pencil' : (kind.mapIcon ?? kind.icon),
    tone: (!isHomework && TONES[content.type]) || 'neutral',
    action,
    ariaLabel: getAriaLabel(row, state, status),
  }
}

export function getMapTitle(content: ZarvicContent): string {
  const title = titleForZarvicContent(content)
  return content.type === 'REFRAME_TRAINING' && title === 'roza' ? '转念训练' : title
}

/** Returns the type of the content item, for a meeting with its speaker. */
function getTypeText(content: ZarvicContent): string {
  const { mapType } = getKind(content)
  const speaker = isMeeting(content) && normalizeZarvicResourceConfig(content.resourceConfig).speaker
  return speaker ? `${speaker} · ${mapType}` : mapType
}

function getStatus({ content, homework: isHomework }: ContentRow, { isOpen, isDone }: RowState, now: number): string {
  if (!isOpen) return '待开放'
  if (isHomework) return getHomeworkAction(content) + (isDone ? '' : ARROW)
  if (isMeeting(content)) return resolveZarvicLiveState(content, now).label
  if (isDone) return '已完成'
  return (content.completionStatus === 'IN_PROGRESS' ? '继续学习' : '去学习') + ARROW
}

const isUpcomingMeeting = ({ content, homework: isHomework }: ContentRow, now: number) =>
  !isHomework && isMeeting(content) && resolveZarvicLiveState(content, now).key === 'UPCOMING'

/** `今晚19:30`, `今天14:00`, or `19:30` if the meeting is on another day. */
function formatMeetingStart({ openAt }: ZarvicContent, now: number): string {
  const startsAt = parseIsoTime(openAt)
  const { time } = formatInChina(startsAt)!
  const isToday = startOfChinaDay(startsAt) === startOfChinaDay(now)
  if (!isToday) return time
  return (time >= '18:00' ? '今晚' : '今天') + time
}

function getAriaLabel(row: ContentRow, { canOpen, isDone }: RowState, status: string): string {
  const { content, homework: isHomework } = row
  const title = getMapTitle(content)
  if (isHomework) return `${status}：${title}作业`
  if (!canOpen) return `${title}，${status}`
  if (isDone) return `查看已完成内容：${title}`
  return `${isMeeting(content) ? '查看课程' : '去学习'}：${title}`
}
