import { isId } from '@/features/programme/values'
import { storage } from '@/platform/storage'
import { escapeRegExp } from '@/utils/sensitive'
import type { HomeworkCommentRow } from './comments'

export const LONGEST_COMMENT = 300

/** Where the text for this target is kept. `thread` is the comment whose replies the page shows. */
export function draftSlot(thread?: number, target?: Pick<HomeworkCommentRow, 'kind' | 'id'>): string {
  if (thread) return `reply:${thread}:${target?.kind === 'reply' ? target.id : 0}`
  return target ? `comment:${target.id}` : 'post'
}

/** The period, the writer (not the homework's author) and the homework. */
export type DraftScope = [activityId: unknown, studentId: unknown, recordId: unknown]
const keyOf = (scope: DraftScope, slot: string) =>
  scope.every(isId) ? `zv-homework-draft:${scope.join(':')}:${slot}` : ''

export function readCommentDraft(scope: DraftScope, slot: string): string | undefined {
  const content = storage.get<{ content?: unknown } | null>(keyOf(scope, slot))?.content
  return typeof content === 'string' && content.length <= LONGEST_COMMENT ? content : undefined
}

/** An empty text is kept too: it stops the server's draft from coming back. */
export function saveCommentDraft(scope: DraftScope, slot: string, text: string): boolean {
  const key = keyOf(scope, slot)
  return key !== '' && storage.setDraft(key, { content: text.slice(0, LONGEST_COMMENT) })
}

/** The text in stretches, with the refused words marked; nothing where none of them is in it. */
export function markWords(text: string, words: unknown[]) {
  const sought = words
    .filter((word) => typeof word === 'string')
    .filter(Boolean)
    .sort((a, b) => b.length - a.length)
  const parts = sought.length ? text.split(new RegExp(`(${sought.map(escapeRegExp).join('|')})`, 'i')) : []
  return parts.length > 1
    ? parts.map((part, i) => ({ text: part, marked: i % 2 === 1 })).filter((part) => part.text)
    : []
}
