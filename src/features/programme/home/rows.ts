import type { ContentType, HomeworkStatus, ZarvicContent, ZarvicLearningDay } from '@/apis/records/programme'
import { formatTime } from '@/utils/dates'
import { dayStart, inChina, timeOf } from '../chinaTime'
import { isCompleted, isHandedIn, isZarvicContentOpen, titleForZarvicContent } from '../contents'
import type { IconName, Tone } from '../kit/icons'
import { isMeeting, resolveZarvicLiveState } from '../meeting'
import { normalizeZarvicResourceConfig } from '../resourceConfig'
import { resolveZarvicContentRoute, resolveZarvicHomeworkRoute, type ZarvicNavigationContext } from '../routes'

/** What a content's row says on today's cards and on the course map. The two have words of their own, on purpose. */

export interface Row {
  content: ZarvicContent
  homework: boolean
}
type Context = ZarvicNavigationContext & { now: number }

interface Kind {
  card: string
  map: string
  icon: IconName
  mapIcon?: IconName
}
const OTHER: Kind = { card: '学习内容', map: '学习内容', icon: 'record' }
const KINDS: Record<ContentType, Kind> = {
  INTAKE_QUESTIONNAIRE: { card: '信息收集', map: '学习信息问卷', icon: 'survey' },
  LIVE_REMINDER: { ...OTHER, map: '腾讯会议直播课程', icon: 'clock' },
  REFRAME_TRAINING: { card: 'roza', map: '转念训练', icon: 'check' },
  COURSE: { card: '今日课程', map: '课程', icon: 'play' },
  FINAL_EXAM: { card: '结业考试', map: '结业考试', icon: 'exam' },
  SURVEY: { card: '问卷调查', map: '问卷调查', icon: 'pencil', mapIcon: 'survey' },
}
const kindOf = ({ type }: ZarvicContent) => KINDS[type] ?? OTHER

const HOMEWORK: Record<HomeworkStatus, string> = {
  NOT_SUBMITTED: '写作业',
  DRAFT: '继续填写',
  SUBMITTED: '已提交',
  COMMENTED: '已点评',
}
const homeworkWord = ({ homeworkStatus = 'NOT_SUBMITTED' }: ZarvicContent) =>
  HOMEWORK[homeworkStatus] ?? HOMEWORK.NOT_SUBMITTED

export const isDone = ({ content, homework }: Row) => (homework ? isHandedIn(content) : isCompleted(content))
export const routeOf = ({ content, homework }: Row, context: Context) =>
  (homework ? resolveZarvicHomeworkRoute : resolveZarvicContentRoute)(content, context)

function stateOf(row: Row, context: Context, locked = false) {
  const open = !locked && isZarvicContentOpen(row.content, context.now)
  const done = isDone(row)
  const canOpen = open && routeOf(row, context) !== null
  return { open, done, canOpen, primary: canOpen && !done && !row.homework && row.content.type === 'COURSE' }
}
type State = ReturnType<typeof stateOf>

function cardAction({ content, homework }: Row, { open, done, canOpen, primary }: State): string {
  if (homework && done) return open ? homeworkWord(content) : '尚未开放'
  if (!open) return '待学习'
  if (!canOpen) return '待配置'
  if (homework) return homeworkWord(content)
  if (primary) return '去学习'
  if (done) return '已完成'
  return content.type === 'FINAL_EXAM' ? '进入考试' : '去完成'
}

function openingDay({ openAt }: ZarvicContent): string {
  if (!openAt) return '待确定'
  return formatTime(timeOf(openAt)).slice(5) || String(openAt).slice(0, 5)
}

export function cardOf(row: Row, context: Context) {
  const { content, homework } = row
  const state = stateOf(row, context)
  const title = titleForZarvicContent(content)
  const type = homework ? '课程作业' : kindOf(content).card
  const action = cardAction(row, state)
  const icon: IconName = !state.open ? 'lock' : homework ? 'pencil' : kindOf(content).icon
  const tone: Tone = !state.open ? 'soft' : !homework && content.type === 'COURSE' ? 'orange' : 'green'
  return {
    ...state,
    title,
    action,
    icon,
    tone,
    subtitle: state.open ? type : `${type} · ${openingDay(content)}开放`,
    label: `${state.done && state.canOpen ? '查看已完成内容' : action}：${title}${homework ? '作业' : ''}`,
  }
}

export function mapTitleOf(content: ZarvicContent): string {
  const title = titleForZarvicContent(content)
  return content.type === 'REFRAME_TRAINING' && title === 'roza' ? '转念训练' : title
}

function mapStatus({ content, homework }: Row, { open, done }: State, now: number): string {
  if (!open) return '待开放'
  if (homework) return homeworkWord(content) + (done ? '' : ' ›')
  if (isMeeting(content)) return resolveZarvicLiveState(content, now).label
  if (done) return '已完成'
  return content.completionStatus === 'IN_PROGRESS' ? '继续学习 ›' : '去学习 ›'
}

const EVENING = '18:00'
/** When a meeting that is still to come starts; nothing for all else. */
function startText({ content, homework }: Row, now: number): string {
  if (homework || !isMeeting(content) || resolveZarvicLiveState(content, now).key !== 'UPCOMING') return ''
  const start = timeOf(content.openAt)
  const { time } = inChina(start)!
  if (dayStart(start) !== dayStart(now)) return time
  return (time >= EVENING ? '今晚' : '今天') + time
}

function mapLabel({ content, homework }: Row, { canOpen, done }: State, status: string): string {
  const title = mapTitleOf(content)
  if (homework) return `${status}：${title}作业`
  if (!canOpen) return `${title}，${status}`
  return `${done ? '查看已完成内容' : isMeeting(content) ? '查看课程' : '去学习'}：${title}`
}

const MAP_TONES: Partial<Record<ContentType, Tone>> = { REFRAME_TRAINING: 'green', COURSE: 'orange' }

/** `alone`: the day stands on the map without a subject. */
export function mapRowOf(row: Row, context: Context, day: Pick<ZarvicLearningDay, 'status'>, alone: boolean) {
  const { content, homework } = row
  const locked = day.status === 'LOCKED'
  const state = stateOf(row, context, locked)
  const { canOpen, done } = state
  const kind = kindOf(content)
  const title = homework ? '课后作业' : mapTitleOf(content)
  const intake = alone && !homework && content.type === 'INTAKE_QUESTIONNAIRE'
  const archive = intake && done && canOpen
  const speaker = isMeeting(content) && normalizeZarvicResourceConfig(content.resourceConfig).speaker
  const type = speaker ? `${speaker} · ${kind.map}` : kind.map
  const status = mapStatus(row, state, context.now)
  const action = (canOpen && startText(row, context.now)) || status.replace(' ›', '')
  const active = homework ? canOpen : state.open
  return {
    ...state,
    active,
    title,
    type: homework || intake || type === title ? '' : type,
    icon: homework ? 'pencil' : (kind.mapIcon ?? kind.icon),
    tone: (!homework && MAP_TONES[content.type]) || 'neutral',
    action: alone && locked ? '未解锁' : archive ? '查看档案' : action,
    checked: active && done && !archive,
    label: mapLabel(row, state, status),
  }
}
