import { WEEKLY_NEWS_TYPE, type WeeklyNewsEntry } from '@/apis/records/weeklyNews'
import { addPlayCounts } from '@/apis/reports'
import { openContent, type ContentKind, type ContentKindByCode } from '@/services/content'

const KIND_BY_TYPE: ContentKindByCode = {
  [WEEKLY_NEWS_TYPE.PLATFORM_COURSE]: 'course',
  [WEEKLY_NEWS_TYPE.TEACHER_COURSE]: 'course',
  [WEEKLY_NEWS_TYPE.AUDIO]: 'audio',
  [WEEKLY_NEWS_TYPE.VIDEO]: 'video',
  [WEEKLY_NEWS_TYPE.ARTICLE]: 'article',
  [WEEKLY_NEWS_TYPE.LECTURE]: 'lecture',
}
const KIND_LABELS: Partial<Record<ContentKind, string>> = {
  course: '课程',
  audio: '音频',
  video: '视频',
  article: '图文',
  lecture: '公益',
}

/**
 * Returns what kind of lesson this is, or `undefined` for types that this version of the app doesn't know. `openEntry`
 * then opens no page.
 */
export function getKindLabel({ type }: WeeklyNewsEntry): string | undefined {
  const kind = KIND_BY_TYPE[type]
  return kind && KIND_LABELS[kind]
}

export function openEntry(entry: WeeklyNewsEntry) {
  reportPlayIfAudio(entry)
  const kind = KIND_BY_TYPE[entry.type]
  // The page of a course needs its teacher even before it has loaded the course.
  const params = kind === 'course' ? { teacher: entry.writerId } : undefined
  return openContent(kind, entry.id, params)
}

/**
 * Tells the server that a short audio lesson was played. Call this when the user opens or plays an entry. Does nothing
 * for other kinds of lessons.
 */
export function reportPlayIfAudio({ type, audioId }: WeeklyNewsEntry) {
  if (type !== WEEKLY_NEWS_TYPE.AUDIO) return
  // If the report fails, only the play count is too low.
  addPlayCounts({ pkId: audioId, type: 'audio' }).catch(() => undefined)
}
