import type { ZarvicContentType, ZarvicContent, ZarvicLearningDay } from '@/apis/records/programme'
import { formatInChina, parseIsoTime } from '../chinaTime'
import { titleForZarvicContent } from '../contents'
import type { ContentRow } from '../dayRows'
import type { Tone } from '../kit/icons'
import { isMeeting, resolveZarvicLiveState } from '../meeting'
import { EXERCISE_NAME } from '../reframe'
import { normalizeZarvicResourceConfig } from '../resourceConfig'
import { getHomeworkLabel, getKind, getRowState, type RowContext, type RowState } from './rows'

const TONES: Partial<Record<ZarvicContentType, Tone>> = { REFRAME_TRAINING: 'green', COURSE: 'orange' }

/**
 * Returns what the course map shows in the row of a content item or of its homework. `isOutsideSubject` means that the
 * day stands on the map by itself, because it has no subject.
 */
export function describeMapRow(
  row: ContentRow,
  context: RowContext,
  day: Pick<ZarvicLearningDay, 'status'>,
  isOutsideSubject: boolean,
) {
  const { content } = row
  const isDayLocked = day.status === 'LOCKED'
  const state = getRowState(row, context, isDayLocked)
  const { isHomework, canOpen, isDone } = state
  // Homework without a page looks locked. Other items without a page look open, but can't be tapped.
  const isLocked = isHomework ? !canOpen : !state.hasOpened

  // Days without a subject show the enrollment profile in a special way.
  const isSpecialProfile = isOutsideSubject && !isHomework && content.type === 'INTAKE_QUESTIONNAIRE'
  const linksToSubmittedProfile = isSpecialProfile && isDone && canOpen

  const kind = getKind(content)
  const title = isHomework ? '课后作业' : getMapTitle(content)
  const typeText = getTypeText(content)
  const hidesType = isHomework || isSpecialProfile || typeText === title
  const status = getStatus(content, state, context.now)

  function getAction(): string {
    if (isOutsideSubject && isDayLocked) return '未解锁'
    if (linksToSubmittedProfile) return '查看档案'
    const isUpcomingMeeting =
      !isHomework && isMeeting(content) && resolveZarvicLiveState(content, context.now).key === 'UPCOMING'
    return canOpen && isUpcomingMeeting ? formatMeetingStart(content) : status
  }

  return {
    canOpen,
    isPrimary: state.isPrimary,
    isLocked,
    hasCheckMark: !isLocked && isDone && !linksToSubmittedProfile,
    title,
    type: hidesType ? '' : typeText,
    icon: isHomework ? 'pencil' : (kind.mapIcon ?? kind.icon),
    tone: isHomework ? 'neutral' : (TONES[content.type] ?? 'neutral'),
    action: getAction(),
    ariaLabel: getAriaLabel(content, state, status),
  }
}

export function getMapTitle(content: ZarvicContent): string {
  const title = titleForZarvicContent(content)
  return content.type === 'REFRAME_TRAINING' && title === EXERCISE_NAME ? '转念训练' : title
}

/** Returns the type of the content item, for a meeting with its speaker. */
function getTypeText(content: ZarvicContent): string {
  const { mapLabel } = getKind(content)
  const speaker = isMeeting(content) && normalizeZarvicResourceConfig(content.resourceConfig).speaker
  return speaker ? `${speaker} · ${mapLabel}` : mapLabel
}

function getStatus(content: ZarvicContent, { isHomework, hasOpened, isDone }: RowState, now: number): string {
  if (!hasOpened) return '待开放'
  if (isHomework) return getHomeworkLabel(content)
  if (isMeeting(content)) return resolveZarvicLiveState(content, now).label
  if (isDone) return '已完成'
  return content.completionStatus === 'IN_PROGRESS' ? '继续学习' : '去学习'
}

/** `今晚19:30` or `今天14:00`. A meeting opens on its day, so the start of an open meeting is always today. */
function formatMeetingStart({ openAt }: ZarvicContent): string {
  const { time } = formatInChina(parseIsoTime(openAt))! // An upcoming meeting has a valid start.
  return (time >= '18:00' ? '今晚' : '今天') + time
}

function getAriaLabel(content: ZarvicContent, state: RowState, status: string): string {
  const { isHomework, hasOpened, canOpen, isDone } = state
  const title = getMapTitle(content)
  // In spoken labels, the status of something that the student still has to do ends with an arrow.
  const isTask = hasOpened && !isDone && (isHomework || !isMeeting(content))
  const spokenStatus = isTask ? `${status} ›` : status
  if (isHomework) return `${spokenStatus}：${title}作业`
  if (!canOpen) return `${title}，${spokenStatus}`
  if (isDone) return `查看已完成内容：${title}`
  return `${isMeeting(content) ? '查看课程' : '去学习'}：${title}`
}
