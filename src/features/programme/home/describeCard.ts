import type { ZarvicContent } from '@/apis/records/programme'
import { formatInChina, parseIsoTime } from '../chinaTime'
import { getContentTitle } from '../contents'
import type { ContentRow } from '../dayRows'
import type { IconName, Tone } from '../kit/icons'
import { getHomeworkLabel, getKind, getRowState, type RowContext, type RowState } from './rows'

/** Returns what the learning tab shows on the card of a content item or of its homework. */
export function describeCard(row: ContentRow, context: RowContext) {
  const { content } = row
  const state = getRowState(row, context)
  const title = getContentTitle(content)
  const typeLabel = state.isHomework ? '课程作业' : getKind(content).cardLabel
  const action = getActionText(content, state)
  const spokenAction = state.isDone && state.canOpen ? '查看已完成内容' : action
  return {
    ...state,
    title,
    action,
    icon: getIcon(content, state),
    tone: getTone(content, state),
    subtitle: state.hasOpened ? typeLabel : `${typeLabel} · ${formatOpeningDay(content)}开放`,
    ariaLabel: `${spokenAction}：${title}${state.isHomework ? '作业' : ''}`,
  }
}

/** Returns the text of the button: what the student can do next, or the status of the content item. */
function getActionText(content: ZarvicContent, state: RowState): string {
  const { isHomework, hasOpened, canOpen, isDone, isPrimary } = state
  // An editor may have moved the lesson to a later day after the student had submitted the homework.
  if (!hasOpened) return isHomework && isDone ? '尚未开放' : '待学习'
  // Submitted homework shows its status even if it can't be opened.
  if (isHomework && (isDone || canOpen)) return getHomeworkLabel(content)
  if (!canOpen) return '待配置' // An editor has to finish the content item first.
  if (isPrimary) return '去学习'
  if (isDone) return '已完成'
  return content.type === 'FINAL_EXAM' ? '进入考试' : '去完成'
}

function getIcon(content: ZarvicContent, { isHomework, hasOpened }: RowState): IconName {
  if (!hasOpened) return 'lock'
  return isHomework ? 'pencil' : getKind(content).icon
}

function getTone(content: ZarvicContent, { isHomework, hasOpened }: RowState): Tone {
  if (!hasOpened) return 'soft'
  const isLesson = !isHomework && content.type === 'COURSE'
  return isLesson ? 'orange' : 'green'
}

/** `03-05`. If the server has sent another format, its first five characters are shown. */
function formatOpeningDay({ openAt }: ZarvicContent): string {
  if (!openAt) return '待确定'
  const isoDate = formatInChina(parseIsoTime(openAt))?.isoDate
  return isoDate ? isoDate.slice('2024-'.length) : openAt.slice(0, 5)
}
