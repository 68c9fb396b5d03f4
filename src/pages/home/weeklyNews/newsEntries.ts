import { addPlayCounts } from '@/apis/listening'
import type { WeeklyUpdate } from '@/apis/records/catalogue'
import { openContent, type ContentKind, type ContentKindByCode } from '@/services/content'

const KIND_BY_TYPE: ContentKindByCode = { 1: 'course', 2: 'course', 3: 'audio', 4: 'video', 5: 'article', 7: 'lecture' }
const LABELS: Partial<Record<ContentKind, string>> = {
  course: '课程',
  audio: '音频',
  video: '视频',
  article: '图文',
  lecture: '公益',
}

export function getLabel({ type }: WeeklyUpdate) {
  const kind = KIND_BY_TYPE[type]
  return kind && LABELS[kind]
}

export function openUpdate(update: WeeklyUpdate) {
  const kind = KIND_BY_TYPE[update.type]
  reportAudioPlay(update)
  return openContent(kind, update.id, kind === 'course' ? { teacher: update.writerId } : undefined)
}

/** Short audio lessons count as played as soon as the user opens or plays them. Other updates aren't reported. */
export function reportAudioPlay({ type, audioId }: WeeklyUpdate) {
  if (KIND_BY_TYPE[type] === 'audio') addPlayCounts({ pkId: audioId, type: 'audio' }).catch(() => undefined)
}
