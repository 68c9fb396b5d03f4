import type { ZarvicContentType, ZarvicContent, ZarvicLearningDay } from '@/apis/records/programme'
import { formatInChina, parseIsoTime } from '../chinaTime'
import { getContentTitle } from '../contents'
import type { ContentRow } from '../dayRows'
import type { IconName, Tone } from '../kit/icons'
import { isMeeting, getMeetingState } from '../meeting'
import { EXERCISE_NAME } from '../reframe'
import { parseContentSettings } from '../resourceConfig'
import { getHomeworkLabel, getKind, getRowState, type RowContext, type RowState } from './rows'

const CONTENT_TONES: Partial<Record<ZarvicContentType, Tone>> = { REFRAME_TRAINING: 'green', COURSE: 'orange' }

interface MapRowDescription {
  canOpen: boolean
  isPrimary: boolean
  /** If true, the row is gray. */
  isLocked: boolean
  hasCheckMark: boolean
  title: string
  /** The type of the content item. Empty if the row doesn't show it. */
  type: string
  icon: IconName
  tone: Tone
  /** What the student can do next, or the status. */
  action: string
  ariaLabel: string
}

/**
 * Returns what the course map shows in the row of a content item or of its homework. `isOutsideSubject` means that the
 * day stands on the map by itself, because it has no subject.
 */
export function describeMapRow(
  row: ContentRow,
  context: RowContext,
  day: Pick<ZarvicLearningDay, 'status'>,
  isOutsideSubject: boolean,
): MapRowDescription {
  const isDayLocked = day.status === 'LOCKED'
  const state = getRowState(row, context, isDayLocked)
  const description = row.homework
    ? describeHomeworkRow(row.content, state)
    : describeContentRow(row.content, state, context.now, isOutsideSubject)
  return isDayLocked && isOutsideSubject ? { ...description, action: '未解锁' } : description
}

function describeHomeworkRow(content: ZarvicContent, state: RowState): MapRowDescription {
  const { hasOpened, canOpen, isDone } = state
  const status = hasOpened ? getHomeworkLabel(content) : '待开放'
  return {
    canOpen,
    isPrimary: false,
    isLocked: !canOpen,
    hasCheckMark: canOpen && isDone,
    title: '课后作业',
    type: '',
    icon: 'pencil',
    tone: 'neutral',
    action: status,
    ariaLabel: `${hasOpened && !isDone ? markAsTask(status) : status}：${getMapTitle(content)}作业`,
  }
}

function describeContentRow(
  content: ZarvicContent,
  state: RowState,
  now: number,
  isOutsideSubject: boolean,
): MapRowDescription {
  const { hasOpened, canOpen, isDone, isPrimary } = state
  const title = getMapTitle(content)
  const typeText = getTypeText(content)
  const status = getContentStatus(content, state, now)
  const isUpcomingMeeting = isMeeting(content) && getMeetingState(content, now).key === 'UPCOMING'

  // On a day without a subject, the enrollment profile shows no type. Once submitted, it has a link to the profile
  // instead of a check mark.
  const isStandaloneProfile = isOutsideSubject && content.type === 'INTAKE_QUESTIONNAIRE'
  const linksToProfile = isStandaloneProfile && isDone && canOpen

  let action = status
  if (linksToProfile) action = '查看档案'
  else if (canOpen && isUpcomingMeeting) action = formatMeetingStart(content)

  const { icon, mapIcon } = getKind(content)
  return {
    canOpen,
    isPrimary,
    isLocked: !hasOpened, // An item that has opened but lacks its page looks open, though it can't be tapped.
    hasCheckMark: hasOpened && isDone && !linksToProfile,
    title,
    type: isStandaloneProfile || typeText === title ? '' : typeText,
    icon: mapIcon ?? icon,
    tone: CONTENT_TONES[content.type] ?? 'neutral',
    action,
    ariaLabel: getContentAriaLabel(content, state, status),
  }
}

/**
 * Returns the content's title on the map. The exercise is called by its Chinese name there, unless editors have given
 * it a title of its own.
 */
export function getMapTitle(content: ZarvicContent): string {
  const title = getContentTitle(content)
  return content.type === 'REFRAME_TRAINING' && title === EXERCISE_NAME ? '转念训练' : title
}

/** Returns the type of the content item, for a meeting with its speaker. */
function getTypeText(content: ZarvicContent): string {
  const { mapLabel } = getKind(content)
  const speaker = isMeeting(content) && parseContentSettings(content.resourceConfig).speaker
  return speaker ? `${speaker} · ${mapLabel}` : mapLabel
}

function getContentStatus(content: ZarvicContent, { hasOpened, isDone }: RowState, now: number): string {
  if (!hasOpened) return '待开放'
  if (isMeeting(content)) return getMeetingState(content, now).label
  if (isDone) return '已完成'
  return content.completionStatus === 'IN_PROGRESS' ? '继续学习' : '去学习'
}

/**
 * `今晚19:30` or `今天14:00`. The row of an upcoming meeting can be opened only on the day of the meeting, so the start is
 * always today.
 */
function formatMeetingStart({ openAt }: ZarvicContent): string {
  const { time } = formatInChina(parseIsoTime(openAt))! // An upcoming meeting has a valid start.
  return (time >= '18:00' ? '今晚' : '今天') + time
}

function getContentAriaLabel(content: ZarvicContent, state: RowState, status: string): string {
  const { hasOpened, canOpen, isDone } = state
  const title = getMapTitle(content)
  if (canOpen) {
    if (isDone) return `查看已完成内容：${title}`
    return `${isMeeting(content) ? '查看课程' : '去学习'}：${title}`
  }
  const isTask = hasOpened && !isDone && !isMeeting(content)
  return `${title}，${isTask ? markAsTask(status) : status}`
}

/** Adds an arrow to the status of what the student still has to do, in labels for screen readers. */
const markAsTask = (status: string) => `${status} ›`
