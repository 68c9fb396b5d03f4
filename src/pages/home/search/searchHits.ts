import type { SearchHit } from '@/apis/records/catalogue'
import {
  CONTENT_SOURCE,
  openContent,
  openShortVideo,
  storeContentSource,
  type ContentKindByCode,
} from '@/services/content'

const LABELS: Partial<Record<string, string>> = { course: '课程', video: '视频', audio: '音频', publicLecture: '公益' }
/** All other types are courses, except `video`. */
const KIND_BY_TYPE: ContentKindByCode = { audio: 'audio', publicLecture: 'lecture', article: 'article' }

export const getLabel = ({ type = '' }: SearchHit) => LABELS[type] ?? '图文'

export function openHit({ type = '', id }: SearchHit) {
  if (type !== 'video') return openContent(KIND_BY_TYPE[type] ?? 'course', id)
  // The search finds short videos, which belong to the video tab.
  storeContentSource(CONTENT_SOURCE.SEARCH, id)
  return openShortVideo({ videoId: id })
}
