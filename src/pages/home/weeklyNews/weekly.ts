/*
 * Turns the numeric type of a weekly update into a content kind, which decides its label, whether
 * a play is reported, and which content opens.
 */
import { addPlayCounts } from '@/apis/listening'
import type { WeeklyUpdate } from '@/apis/records/catalogue'
import { openContent, type ContentKind, type Numbering } from '@/services/content'

/**
 * Type 6, for example, has no entry, so `labelOf` returns `undefined` for it.
 */
const KINDS: Numbering = { 1: 'course', 2: 'course', 3: 'audio', 4: 'video', 5: 'article', 7: 'lecture' }
const LABELS: Partial<Record<ContentKind, string>> = {
  course: '课程',
  audio: '音频',
  video: '视频',
  article: '图文',
  lecture: '公益',
}

export function labelOf({ type }: WeeklyUpdate) {
  const kind = KINDS[type]
  return kind && LABELS[kind]
}

/** Opening or playing a one-minute audio counts as hearing it. */
export function countPlay({ type, audioId }: WeeklyUpdate) {
  // Nothing awaits this report, so the `catch` keeps a failure from becoming an unhandled
  // rejection.
  if (KINDS[type] === 'audio') addPlayCounts({ pkId: audioId, type: 'audio' }).catch(() => undefined)
}

export function openUpdate(update: WeeklyUpdate) {
  const kind = KINDS[update.type]
  countPlay(update)
  return openContent(kind, update.id, kind === 'course' ? { teacher: update.writerId } : undefined)
}
