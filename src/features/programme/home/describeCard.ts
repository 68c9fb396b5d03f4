import type { ZarvicContent } from '@/apis/records/programme'
import { formatTime } from '@/utils/dates'
import { parseIsoTime } from '../chinaTime'
import { titleForZarvicContent } from '../contents'
import type { IconName, Tone } from '../kit/icons'
import { getHomeworkAction, getKind, getRowState, type ContentRow, type RowContext, type RowState } from './rows'

/** Returns what the learning tab shows on the card of a content item or of its homework. */
export function describeCard(row: ContentRow, context: RowContext) {
  const { content, homework: isHomework } = row
  const state = getRowState(row, context)
  const title = titleForZarvicContent(content)
  const type = isHomework ? '课程作业' : getKind(content).cardType
  const action = getAction(row, state)
  const labelAction = state.isDone && state.canOpen ? '查看已完成内容' : action
  return {
    ...state,
    title,
    action,
    icon: getIcon(row, state),
    tone: getTone(row, state),
    subtitle: state.isOpen ? type : `${type} · ${formatOpeningDay(content)}开放`,
    ariaLabel: `${labelAction}：${title}${isHomework ? '作业' : ''}`,
  }
}

function getAction(row: ContentRow, { isOpen, isDone, canOpen, isPrimary }: RowState): string {
  const { content, homework: isHomework } = row
  if (isHomework && isDone) return isOpen ? getHomeworkAction(content) : '尚未开放'
  if (!isOpen) return '待学习'
  if (!canOpen) return '待配置'
  if (isHomework) return getHomeworkAction(content)
  if (isPrimary) return '去学习'
  if (isDone) return '已完成'
  return content.type === 'FINAL_EXAM' ? '进入考试' : '去完成'
}

function getIcon({ content, homework: isHomework }: ContentRow, { isOpen }: RowState): IconName {
  if (!isOpen) return 'lock'
  return isHomework ? 'pencil' : getKind(content).icon
}

function getTone({ content, homework: isHomework }: ContentRow, { isOpen }: RowState): Tone {
  if (!isOpen) return 'soft'
  const isLesson = !isHomework && content.type === 'COURSE'
  return isLesson ? 'orange' : 'green'
}

/** `03-05`. A date in another format is shown as the server has sent it. */
function formatOpeningDay({ openAt }: ZarvicContent): string {
  if (!openAt) return '待确定'
  return formatTime(parseIsoTime(openAt)).slice(5) || String(openAt).slice(0, 5)
}
